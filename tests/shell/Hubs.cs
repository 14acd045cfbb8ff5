/*
 * Provides the small game that other tests run: SmallTables builds a minimal set of content, and
 * Start puts it into a host, loads the Game scene and steps it once. Tests that pass the same save
 * folder to successive calls act out several starts of one game.
 */
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.Tests.Shell;

/// <summary>Small running games without a renderer.</summary>
static class Hubs
{
    /// <summary>
    /// Tests count on these numbers. Job 1 brings 100 XP, just what level 2 requires, and level 2
    /// adds 500 cash to the job's 1000. Job 2 is tied to one location and job 3 needs level 2. The
    /// names of eLocation don't match the places: Copenhagen has the coordinates of Astana, and
    /// Aarhus those of Montevideo. Each call builds new objects, so a test may change them.
    /// </summary>
    public static GameAssets SmallTables() => new()
    {
        truckData = { Items = [new TruckDefinition { id = 1, defaultPaint = eTruckPaint.Green, startingPartsIDs = [1] }] },
        truckPartData = { Items =
            [new TruckPartDefinition { id = 1, truckPartAttributes = [new() { Key = eTruckPartAttribute.MaxDurability, Value = 100 }] }] },
        truckPaintData = { Items = [new() { paint = eTruckPaint.Green }, new() { paint = eTruckPaint.Red, smoothness = 0.9f }] },
        locationData =
        {
            Items =
            [
                new() { location = eLocation.Copenhagen, latitude = 51.172455, longitude = 71.422119 },
                new() { location = eLocation.Aarhus, latitude = -34.876918, longitude = -56.173096 },
            ],
        },
        levelData =
        {
            Items =
            [
                new() { Level = 1 },
                new()
                {
                    Level = 2,
                    RequiredXP = 100,
                    Rewards = [new() { type = eReward.Cash, value = 500 }, new() { type = eReward.Location, value = 1 }]
                },
                new() { Level = 3, RequiredXP = 200, Rewards = [new() { type = eReward.Paint, value = 1 }] },
            ],
        },
        missionData =
        {
            Items =
            [
                new() { id = 1, playerLevelRequirement = 1, isRepeatable = true,
                    Rewards = [new() { type = eReward.Cash, value = 1000 }, new() { type = eReward.XP, value = 100 }] },
                new() { id = 2, playerLevelRequirement = 1, locations = [eLocation.Aarhus] },
                new() { id = 3, playerLevelRequirement = 2 },
            ],
        },
    };

    /// <summary>Starts a game and runs its first frames, so that the hub has a player.</summary>
    public static Host Start(string? saveFolder = null, Action<Host>? prepare = null)
    {
        // Tables, servers and save folder are in place before Game is loaded. The prepare callback
        // runs last before that, for tests that need more services or another scene first.
        var host = new Host();
        host.SetService(SmallTables());
        Servers.Connect(host);
        if (saveFolder is not null)
            host.SetService(new PersistentFolder(saveFolder));
        prepare?.Invoke(host);
        host.Load("Shell", s => s.Create("Game").Add<Game>());
        host.Step(0.02f);
        return host;
    }
}
