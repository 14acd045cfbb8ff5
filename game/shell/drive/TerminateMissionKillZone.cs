namespace Streethaul.Shell;

/// <summary>Ends the job when the truck has fallen below the ground.</summary>
public sealed class TerminateMissionKillZone : TruckKillzone
{
    protected override void TriggerEntered(Collider other)
    {
        if (other.Object.Layer == Layers.Vaduv)
            MissionVisualizationManager.instance?.TerminateMission(eMissionTerminationTrigger.KillzoneTrigger);
    }
}
