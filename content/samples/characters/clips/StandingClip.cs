/*
 * Provides the ready stance and its breathing clip. Clips for guns, falls, flinches and the car
 * derive their postures from Start, so a change to it alters them too.
 */
namespace Streethaul.Content.Samples;

/// <summary>Clip for standing ready, with one foot ahead, and breathing.</summary>
static class StandingClip
{
    const float Length = 3; // seconds

    public static Posture Start { get; } = Posture.Standing with
    {
        Hips = new(0, -0.03f, 0),
        HipsTurn = new(0, 12, 0),
        ChestTurn = new(4, 8, 0),
        HeadTurn = new(1, 0, 0),
        LeftFoot = new Foot(new(-0.12f, Sole.AnkleHeight, 0.13f), new(0, 2, 0)),
        RightFoot = new Foot(new(0.12f, Sole.AnkleHeight, -0.11f), new(0, 32, 0)),
    };

    public static AnimationClip Of(PersonBuild build)
    {
        var breathing = Start with { Hips = new(0.008f, -0.037f, 0), ChestTurn = new(2, 8, 0), HeadTurn = new(2, 3, 0) };
        // The track loops over Length, so breathing peaks at 1.5 s and fades again.
        return PersonClip.Of(build, "Stand", Length, new PostureTrack(Length, (0, Start), (Length / 2, breathing)));
    }
}
