namespace Streethaul.Content.Samples;

/// <summary>
/// Clips for sitting in the window of a car, and for rising a little to shoot from it. The person's origin is on the window sill.
/// </summary>
static class CarClips
{
    const float Length = 2, Rise = 0.3f; // seconds

    public static IEnumerable<AnimationClip> Of(PersonBuild build)
    {
        const float onCushion = 0.1f - 0.96f; // height of the hips in metres, relative to standing
        var sitting = StandingClip.Start with
        {
            Hips = new(0, onCushion, 0),
            HipsTurn = new(-10, 0, 0),
            ChestTurn = new(-4, 0, 0),
            LeftFoot = new Foot(new(-0.13f, -0.26f, 0.56f), new(0, -5, 0)),
            RightFoot = new Foot(new(0.13f, -0.26f, 0.56f), new(0, 5, 0)),
        };
        var leaning = sitting with
        {
            Hips = new(0, onCushion + 0.14f, 0.04f),
            HipsTurn = new(4, 0, 0),
            ChestTurn = new(10, 0, 0),
            HeadTurn = new(2, 0, 0)
        };
        var breathing = leaning with { ChestTurn = new(8, 0, 0) };
        yield return PersonClip.Of(
            build,
            "SitInCar",
            Length,
            new PostureTrack(Length, (0, sitting), (Length / 2, sitting with { ChestTurn = new(-6, 0, 0) })));
        yield return PersonClip.Of(build, "RiseInCar", Rise, new PostureTrack(0, (0, sitting), (Rise, leaning)));
        yield return PersonClip.Of(build, "LeanOut", Length, new PostureTrack(Length, (0, leaning), (Length / 2, breathing)));
    }
}
