namespace Streethaul.Driving;

/// <summary>A wheel, and the object that shows it.</summary>
public readonly record struct ShownWheel(SuspensionWheel Wheel, Transform Mesh);

/// <summary>Moves the meshes of wheels along with the wheels' springs and rotation.</summary>
public sealed class RollingWheels : SceneComponent
{
    public ShownWheel[] wheels = [];

    protected override void EachFrame()
    {
        foreach (var (wheel, mesh) in wheels)
        {
            wheel.GetWorldPose(out var position, out var rotation);
            mesh.Place(position, rotation);
        }
    }
}
