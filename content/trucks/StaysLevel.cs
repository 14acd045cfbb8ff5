namespace Streethaul.Content;

/// <summary>
/// Keeps the light of the headlamps level above the road while the truck tilts on its springs. Otherwise its far end sinks into the road
/// when the driver brakes, and the road gets dark.
/// </summary>
sealed class StaysLevel : SceneComponent
{
    protected override void LateFrame()
    {
        var ahead = Transform.Parent!.Forward;
        Transform.Rotation = Rotations.Yaw(float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Z)));
    }
}
