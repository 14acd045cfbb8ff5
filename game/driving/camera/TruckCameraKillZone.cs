namespace Streethaul.Driving;

/// <summary>Below the road: switches the cameras of a falling truck off, so that nobody sees the city from underneath.</summary>
public sealed class TruckCameraKillZone : TruckKillzone
{
    protected override void TriggerEntered(Collider other)
    {
        if (other.Object.Layer == Layers.Number("Vaduv"))
            Game.Instance.truckGameplayOperations.ForceTruckCameraMode(eTruckCameraMode.None);
    }
}
