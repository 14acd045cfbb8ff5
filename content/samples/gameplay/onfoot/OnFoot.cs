namespace Streethaul.Content.Samples;

/// <summary>What there is to do on foot.</summary>
static class OnFoot
{
    /// <summary>On the pavements of the avenue, and in the yard behind its houses; in the town's metres.</summary>
    static readonly Vector2[][] rounds = [[new(110, 69), new(165, 69)], [new(150, 72), new(95, 72)], [new(77, 78), new(90, 100)], [new(90, 51), new(165, 51)]];

    public static void Furnish(GameplayParts parts)
    {
        var town = parts.City.Town;
        Ramp.Add(town.Root, town.At(78, 93), yaw: 0);
        parts.Services.Add<OfficersOnPatrol>(p =>
        {
            p.Player = parts.Player;
            p.Rounds = [.. rounds.Select(posts => posts.Select(post => town.At(post.X, post.Y)).ToArray())];
        });
    }
}
