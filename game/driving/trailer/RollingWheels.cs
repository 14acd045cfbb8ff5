namespace Streethaul.Driving;

/// <summary>Shows wheels where their springs and the road have put them.</summary>
public sealed class RollingWheels : SceneComponent
{
    public (SuspensionWheel Wheel, Transform Mesh)[] wheels = [];

    protected override void EachFrame()
    {
        foreach (var (wheel, mesh) in wheels)
        {
            wheel.GetWorldPose(out var position, out var rotation);
            mesh.Place(position, rotation);
        }
    }
}
