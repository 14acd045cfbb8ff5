namespace Streethaul.Content;

/// <summary>
/// The company's levels. One job is enough for the second level, which unlocks something to do in the garage.
/// Later levels take two to five jobs each.
/// </summary>
static class LevelTable
{
    public static readonly List<LevelDefinition> Levels =
    [
        Level(1, 0),
        Level(2, 100, Cash(500), (eReward.GarageOperationUnlock, (int)eGarageAction.PowerWash), (eReward.Paint, (int)eTruckPaint.Red),
            (eReward.Location, (int)eLocation.Aarhus)),
        Level(3, 200, Cash(750)),
        Level(4, 300, Cash(1000), (eReward.Location, (int)eLocation.Kalisz)),
        Level(5, 400, Cash(1250), (eReward.Paint, (int)eTruckPaint.Teal)),
        Level(6, 500, Cash(1500)),
        Level(7, 650, Cash(1750)),
        Level(8, 800, Cash(2000)),
        Level(9, 1000, Cash(2500)),
        Level(10, 1250, Cash(5000)),
    ];

    static (eReward, int) Cash(int amount) => (eReward.Cash, amount);

    static LevelDefinition Level(int level, int xp, params (eReward Kind, int Value)[] rewards) => new()
    {
        Level = level,
        RequiredXP = xp,
        Rewards = Array.ConvertAll(rewards, r => new LevelReward { type = r.Kind, value = r.Value }),
    };
}
