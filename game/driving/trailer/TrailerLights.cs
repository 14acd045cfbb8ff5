namespace Streethaul.Driving;

/// <summary>Turns the lamps of a coupled trailer on together with those of the truck, which the trailer hides.</summary>
public sealed class TrailerLights : SceneComponent
{
    public TrailerHitch hitch = null!;
    public SceneObject tail = null!, brake = null!, left = null!, right = null!;

    protected override void LateFrame()
    {
        var truck = hitch.IsAttached ? hitch.truckController?.palloweLightController : null;
        tail.SetActive(IsLit(truck?.rearLights));
        brake.SetActive(IsLit(truck?.brakeLights));
        left.SetActive(IsLit(truck?.leftTurnLights));
        right.SetActive(IsLit(truck?.rightTurnLights));
    }

    static bool IsLit(SceneObject[]? lamps) => lamps is [{ IsActive: true }, ..];
}
