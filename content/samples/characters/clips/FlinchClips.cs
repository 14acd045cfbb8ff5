namespace Streethaul.Content.Samples;

/// <summary>Jerks away from a hit and comes back.</summary>
static class FlinchClips
{
    const float Length = 0.4f, Jerk = 0.07f; // s

    /// <summary>By where the hit comes from: to the right, and from the front.</summary>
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
