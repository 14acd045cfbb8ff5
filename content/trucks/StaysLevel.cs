namespace Streethaul.Content;

/// <summary>
/// Keeps the light of the headlamps level above the road while the truck tilts on its springs. Otherwise its far end sinks into the road
/// when the driver brakes, and the road gets dark.
/// </summary>
sealed class StaysLevel : SceneComponent
{
    protected override void LateFrame() => Transform.Rotation = Rotations.Look(Transform.Parent!.Forward with { Y = 0 });
}
