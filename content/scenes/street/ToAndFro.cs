namespace Streethaul.Content;

/// <summary>Carries a kinematic body from one place to another and back, with a rest at both.</summary>
public sealed class ToAndFro : SceneComponent
{
    const float Rest = 6, Travel = 11;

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
        var moment = time % (2 * (Rest + Travel));
        var isBack = moment >= Rest + Travel;
        var share = Math.Clamp((moment % (Rest + Travel) - Rest) / Travel, 0, 1);
        share = share * share * (3 - 2 * share);
        return Vector3.Lerp(From, To, isBack ? 1 - share : share);
    }
}
