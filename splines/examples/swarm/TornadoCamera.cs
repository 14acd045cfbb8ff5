namespace Streethaul.Splines.Examples;

/// <summary>Moves its object, a camera, backwards, and keeps it directed at a point on a spline.</summary>
public sealed class TornadoCamera : SceneComponent
{
    public Spline spline = null!;
    public float splineLookAtTime;

    /// <summary>Speed in metres per second.</summary>
    public float speed;

    protected override void LateFrame()
    {
        Transform.LookAt(spline.GetPosition(splineLookAtTime));
        Transform.Position -= Transform.Forward * speed * Host.Time.Delta;
    }
}
