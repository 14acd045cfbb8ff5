namespace Streethaul.Driving;

/// <summary>Lies below the road and turns the cameras of a falling truck off, so that the player never sees the city from below.</summary>
public sealed class TruckCameraKillZone : TruckKillzone
{
    protected override void TriggerEntered(Collider other)
    {
        if (other.Object.Layer == Layers.Number("Vaduv"))
            Game.Instance.truckGameplayOperations.ForceTruckCameraMode(eTruckCameraMode.None);
    }
}
