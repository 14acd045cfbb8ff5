namespace Streethaul.Splines.Examples;

/// <summary>Backs away, and keeps a place of a spline in view.</summary>
public sealed class TornadoCamera : SceneComponent
{
    public Spline spline = null!;
    public float splineLookAtTime;

    /// <summary>Metres a second.</summary>
    public float speed;

    protected override void LateFrame()
    {
        Transform.LookAt(spline.GetPosition(splineLookAtTime));
        Transform.Position -= Transform.Forward * speed * Host.Time.Delta;
    }
}
