namespace Streethaul.Content;

using static eCargoType;
using static eMissionDifficulty;

/// <summary>
/// The kinds of jobs. Distances choose how many tiles away the delivery lies (near 1, middle 2, far 3); the time allows nine
/// of ten routes of that reach at a relaxed 40 km/h.
/// </summary>
static class MissionTable
{
    static readonly (float Min, float Max) near = (0.5f, 2.4f), middle = (2.5f, 4.8f), far = (4.9f, 7.3f);

    public static readonly List<MissionDefinition> Missions =
    [
        Job(1, "Parcels Across Town", 1, Easy, TrailerBox, 0.08f, near, 1080, 600, 100),
        Job(2, "Fresh Fruit", 1, Easy, TrailerBoxRefrigerated, 0.12f, near, 1020, 700, 100),
        Job(3, "Sand for the Playground", 1, Easy, Dumper, 0.06f, near, 1080, 650, 100),
        Job(4, "School Furniture", 1, Medium, TrailerBox, 0.08f, middle, 1500, 1100, 150),
        Job(5, "Frozen Fish", 2, Medium, TrailerBoxRefrigerated, 0.12f, middle, 1440, 1250, 160),
        Job(6, "Gravel for the Ring Road", 2, Medium, Dumper, 0.06f, middle, 1500, 1200, 160),
        Job(7, "Heating Oil", 3, Medium, OilTanker, 0.18f, middle, 1560, 1500, 190),
        Job(8, "Cross-City Express", 3, Challenging, TrailerBox, 0.10f, far, 1680, 1900, 240),
        Job(9, "Ice Cream in July", 4, Challenging, TrailerBoxRefrigerated, 0.15f, far, 1620, 2200, 280),
        Job(10, "Refinery Run", 5, Challenging, OilTanker, 0.20f, far, 1740, 2700, 330),

        // Comes stored with each city, so its level keeps it out of the draw.
        Job(PlayerMissionOperations.TestMissionId, "First Delivery", 1000, Easy, TrailerBox, 0.05f, near, 900, 500, 100),
    ];

    static MissionDefinition Job(int id, string name, int level, eMissionDifficulty difficulty, eCargoType cargo, float penalty,
        (float Min, float Max) km, int seconds, int cash, int xp) => new()
    {
        id = id,
        nameIdentifier = name,
        playerLevelRequirement = level,
        difficulty = difficulty,
        cargoType = cargo,
        cargoCollisionPenaltyPercentage = penalty,
        minDistance_KM = km.Min,
        maxDistance_KM = km.Max,
        secondsToComplete = seconds,
        isRepeatable = true,
        Rewards = [new() { type = eReward.Cash, value = cash }, new() { type = eReward.XP, value = xp }],
    };
}
