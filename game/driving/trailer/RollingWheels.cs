namespace Streethaul.Driving;

/// <summary>Moves the meshes of wheels along with the wheels' springs and rotation.</summary>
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
