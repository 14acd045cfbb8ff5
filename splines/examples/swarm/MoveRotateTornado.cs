namespace Streethaul.Splines.Examples;

/// <summary>Goes where a point goes, and spins.</summary>
public sealed class MoveRotateTornado : SceneComponent
{
    public Transform tornadoPoint = null!;

    /// <summary>Degrees a second.</summary>
    public float rotationSpeed;

    protected override void LateFrame() =>
        Transform.Place(tornadoPoint.Position, Quaternion.Normalize(Transform.Rotation * Rotations.Yaw(rotationSpeed * Host.Time.Delta)));
}
