using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Pulls a heavy vehicle back onto its wheels when a hit lifts it. Driving never leans it so far that this is felt.
/// </summary>
public sealed class KeepsUpright : SceneComponent
{
    /// <summary>Sine of the lean from which it pulls (7 degrees), and its pull for a whole one, radians a second squared.</summary>
    const float Free = 0.12f, Pull = 25, Damping = 3;

    /// <summary>M/s upwards. A kerb taken at speed brings 0.4.</summary>
    const float FastestRise = 1.2f;

    public Body body = null!;

    protected override void FixedStep()
    {
        var velocity = body.Velocity;
        if (velocity.Y > FastestRise)
            body.Velocity = velocity with { Y = FastestRise };
        var up = Vector3.Transform(Vector3.UnitY, body.Rotation);
        var lean = Vector3.Cross(up, Vector3.UnitY);
        var size = lean.Length();
        if (size < Free)
            return;
        var seconds = Host.Time.FixedDelta;
        var turn = body.AngularVelocity;
        var tumbling = turn - up * Vector3.Dot(turn, up);
        body.AngularVelocity = turn + lean * (Pull * (size - Free) / size * seconds) - tumbling * MathF.Min(1, Damping * seconds);
    }
}
