/*
 * Works out a position from the clock alone and steers the body there by velocity, so errors don't
 * add up from step to step.
 */
namespace Streethaul.Content;

/// <summary>Moves a kinematic body from one place to another and back, with a stop at both.</summary>
public sealed class BackAndForth : SceneComponent
{
    const float RestSeconds = 6, TravelSeconds = 11;

    public Vector3 From, To;

    protected override void Wake() => Transform.Position = At(0);

    protected override void FixedStep()
    {
        var seconds = Host.Time.FixedDelta;
        var body = Get<Body>()!;
        body.Velocity = (At((float)Host.Time.Now + seconds) - body.Position) / seconds;
    }

    Vector3 At(float time)
    {
        var moment = time % (2 * (RestSeconds + TravelSeconds));
        var isBack = moment >= RestSeconds + TravelSeconds;
        // A cycle lasts 34 seconds. At 28.5, the way back has run for 11.5, less 6 of rest, so the
        // share is 0.5.
        var share = Math.Clamp((moment % (RestSeconds + TravelSeconds) - RestSeconds) / TravelSeconds, 0, 1);
        share = SmoothStep.Of(share);
        return Vector3.Lerp(From, To, isBack ? 1 - share : share);
    }
}
