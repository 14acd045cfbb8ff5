using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Pulls its body towards a point in place of the usual gravity.</summary>
public sealed class ArtificialGravity : SceneComponent
{
    public Vector3 centerOfEarth;

    /// <summary>M/s².</summary>
    public float forceOfGravity = 9.81f;
    Body? body;

    public Vector3 PullVector { get; private set; }

    protected override void Wake() => body = Get<Body>();

    protected override void FixedStep()
    {
        if (body is null)
            return;
        PullVector = (centerOfEarth - Transform.Position).Normalized();
        body.Velocity += (PullVector * forceOfGravity - PhysicsWorld.Of(Host).Gravity) * Host.Time.FixedDelta;
    }
}
