namespace Streethaul.Driving;

/// <summary>Sits on a trailer and couples it to a truck when the scene begins.</summary>
public sealed class StartsCoupled : SceneComponent
{
    public PalloweCarController truck = null!;
    public Transform fifthWheel = null!;

    /// <summary>Runs after the truck and the hitch have been prepared.</summary>
    public override int Order => 10;

    protected override void Wake() =>
        Get<TrailerHitch>()!.Attach(truck.vehicleRB!, truck, fifthWheel, [truck.rearLeftWheelCollider, truck.rearRightWheelCollider]);
}
