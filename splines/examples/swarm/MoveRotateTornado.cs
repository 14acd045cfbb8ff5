namespace Streethaul.Splines.Examples;

/// <summary>Keeps its object at the position of another one, and rotates it.</summary>
public sealed class MoveRotateTornado : SceneComponent
{
    public Transform tornadoPoint = null!;

    /// <summary>Degrees per second.</summary>
    public float rotationSpeed;

    protected override void LateFrame() =>
        Transform.Place(tornadoPoint.Position, Quaternion.Normalize(Transform.Rotation * Rotations.Yaw(rotationSpeed * Host.Time.Delta)));
}
