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

    static readonly eLocation[] astana = [eLocation.Copenhagen, eLocation.Kalisz], montevideo = [eLocation.Aarhus];

    /// <summary>Three neighbours of the list are offered at a time, so neighbours carry different cargo.</summary>
    public static readonly List<MissionDefinition> Missions =
    [
        Job(1, "Parcels Across Town", 1, Easy, TrailerBox, 0.08f, near, 1080, 600, 100),
        Job(2, "Fresh Fruit", 1, Easy, TrailerBoxRefrigerated, 0.12f, near, 1020, 700, 100),
        Job(3, "Sand for the Playground", 1, Easy, Dumper, 0.06f, near, 1080, 650, 100),
        Job(4, "School Furniture", 1, Medium, TrailerBox, 0.08f, middle, 1500, 1100, 150),
        Job(11, "Four Hundred Birthday Cakes", 1, Easy, TrailerBoxRefrigerated, 0.20f, near, 1080, 800, 110),
        Job(12, "Pebbles for the Garden Show", 1, Easy, Dumper, 0.06f, near, 1020, 680, 100),

        Job(13, "Washing Machines", 2, Medium, TrailerBox, 0.10f, middle, 1500, 1200, 160),
        Job(5, "Frozen Fish", 2, Medium, TrailerBoxRefrigerated, 0.12f, middle, 1440, 1250, 160),
        Job(6, "Gravel for the Ring Road", 2, Medium, Dumper, 0.06f, middle, 1500, 1200, 160),
        Job(14, "Apples from the Steppe", 2, Medium, TrailerBoxRefrigerated, 0.10f, middle, 1440, 1300, 170, astana),
        Job(15, "Beef for the Sunday Grill", 2, Medium, TrailerBoxRefrigerated, 0.10f, middle, 1440, 1300, 170, montevideo),

        Job(8, "Cross-City Express", 3, Challenging, TrailerBox, 0.10f, far, 1680, 1900, 240),
        Job(7, "Heating Oil", 3, Medium, OilTanker, 0.18f, middle, 1560, 1500, 190),
        Job(16, "Topsoil for the New Park", 3, Medium, Dumper, 0.06f, middle, 1440, 1450, 190),
        Job(17, "Tonight's Concert Stage", 3, Challenging, TrailerBox, 0.12f, far, 1620, 2050, 250),

        Job(9, "Ice Cream in July", 4, Challenging, TrailerBoxRefrigerated, 0.15f, far, 1620, 2200, 280),
        Job(18, "Salt Before the Frost", 4, Challenging, Dumper, 0.08f, far, 1680, 2100, 270),
        Job(19, "The Museum Is Moving", 4, Challenging, TrailerBox, 0.30f, far, 1740, 2600, 290),

        Job(10, "Refinery Run", 5, Challenging, OilTanker, 0.20f, far, 1740, 2700, 330),
        Job(20, "Vaccines, Kept Cold", 5, Challenging, TrailerBoxRefrigerated, 0.25f, far, 1560, 2900, 350),
        Job(21, "Rock for the Flood Wall", 6, Challenging, Dumper, 0.08f, far, 1560, 2800, 350),
        Job(22, "Kerosene for the Airport", 7, Challenging, OilTanker, 0.25f, far, 1620, 3300, 400),
        Job(23, "Glass for the Tallest Tower", 8, Challenging, TrailerBox, 0.35f, far, 1680, 3900, 450),

        // Comes stored with each city, so its level keeps it out of the draw.
        Job(PlayerMissionOperations.TestMissionId, "First Delivery", 1000, Easy, TrailerBox, 0.05f, near, 900, 500, 100),
    ];

    static MissionDefinition Job(int id, string name, int level, eMissionDifficulty difficulty, eCargoType cargo, float penalty,
        (float Min, float Max) km, int seconds, int cash, int xp, params eLocation[] places) => new()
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
        locations = places,
        Rewards = [new() { type = eReward.Cash, value = cash }, new() { type = eReward.XP, value = xp }],
    };
}
