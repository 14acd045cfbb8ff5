namespace Streethaul.Content.Samples;

/// <summary>Clips that show a hit: the upper body jerks away from it and comes back.</summary>
static class FlinchClips
{
    const float Length = 0.4f, Jerk = 0.07f; // seconds

    /// <summary>Direction from which the hit of each clip comes. X is right, and y is forward.</summary>
    public static IReadOnlyList<(string Clip, Vector2 Place)> Places { get; } =
    [
        ("Hit front", new(0, 1)), ("Hit front left", new(-1, 1)), ("Hit front right", new(1, 1)),
        ("Hit left", new(-1, 0)), ("Hit right", new(1, 0)), ("Hit back", new(0, -1)),
    ];

    public static IEnumerable<AnimationClip> Of(PersonBuild build)
    {
        foreach (var (name, from) in Places)
        {
            var standing = StandingClip.Start;
            var twist = from.X * from.Y * 26;
            var jerked = standing with
            {
                ChestTurn = new(4 - 22 * from.Y, 4 + twist, (from.Y == 0 ? 20 : 0) * from.X),
                HeadTurn = new(-16 * from.Y, twist * 0.6f, (from.Y == 0 ? 14 : 0) * from.X),
            };
            yield return PersonClip.Of(build, name, Length, new PostureTrack(0, (0, standing), (Jerk, jerked), (Length, standing)));
        }
    }
}
