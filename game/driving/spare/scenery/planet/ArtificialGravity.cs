/*
 * Switches off the body's ordinary gravity on waking, then adds velocity towards the centre in
 * each fixed step, equally strong at any distance.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Pulls its body towards a point instead of downwards.</summary>
public sealed class ArtificialGravity : SceneComponent
{
    const float ShownLength = 10;

    public Vector3 centerOfEarth;

    /// <summary>Metres per second squared.</summary>
    public float forceOfGravity = 9.81f;
    Body? body;

    /// <summary>
    /// Direction of the pull as of the last fixed step, with length 1; without a body it stays
    /// zero.
    /// </summary>
    public Vector3 PullVector { get; private set; }

    protected override void Wake()
    {
        body = Get<Body>();
        if (body is not null)
            body.GravityFactor = 0;
    }

    protected override void EachFrame() =>
        DebugDraw.Line(Transform.Position, Transform.Position + PullVector * ShownLength, new Color(1, 0.92156863f, 0.015686275f));

    protected override void FixedStep()
    {
        if (body is null)
            return;
        PullVector = (centerOfEarth - Transform.Position).Normalized();
        // At 9.81 and a step of 0.02 seconds this adds about 0.196 metres per second.
        body.Velocity += PullVector * (forceOfGravity * Host.Time.FixedDelta);
    }
}
