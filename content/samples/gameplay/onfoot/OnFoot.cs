using Streethaul.Sim.Samples.Level;

namespace Streethaul.Content.Samples;

/// <summary>Adds everything that the player can do on foot: crates to collect, a ramp, hydrants and officers.</summary>
static class OnFoot
{
    /// <summary>
    /// Rounds of the officers, in metres from the town's origin. They are on the pavements of the avenue, and in the yard behind its
    /// houses.
    /// </summary>
    static readonly Vector2[][] rounds =
    [
        [new(110, 69), new(165, 69)], [new(150, 72), new(95, 72)], [new(77, 78), new(90, 100)], [new(90, 51), new(165, 51)]
    ];

    static readonly Vector2 rampFoot = new(78, 93);
    static readonly Vector2[] hydrants = [new(91, 67.6f), new(121, 67.6f), new(150, 67.6f)];

    /// <summary>
    /// Positions of the crates. They are between the trees, away from doors and the officers' rounds. The last one is on the ramp.
    /// </summary>
    static readonly Vector3[] crates = [new(98.5f, 0, 70.5f), new(137, 0, 70.5f), new(78, 3, 104)];

    public static void Furnish(GameplayParts parts)
    {
        var town = parts.City.Town;
        Ramp.Add(town.Root, town.At(rampFoot.X, rampFoot.Y), yaw: 0);
        parts.Services.Add<OfficersOnPatrol>(p =>
        {
            p.Player = parts.Player;
            p.Rounds = [.. rounds.Select(posts => posts.Select(post => town.At(post.X, post.Y)).ToArray())];
        });
        foreach (var place in hydrants)
            LooseProps.AddHydrant(town, town.At(place.X, place.Y));
        foreach (var place in crates)
            AddCrate(town, town.At(place.X, place.Z) + new Vector3(0, place.Y, 0));
        parts.Services.Add<Money>();
        PlayerMark.Add(town.Root.Scene, parts.Player);
        Gateway.Add(town, leadsTo: "yard");
    }

    static void AddCrate(Town town, Vector3 place)
    {
        var crate = new Prop(CrateModel.Mesh).Place(town.Root.Scene, place, yaw: 25);
        crate.Add<ItemAuthoring>();
        town.Baked.Add(crate);
    }
}
