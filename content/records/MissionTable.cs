namespace Streethaul.Content;

using static eCargoType;
using static eMissionDifficulty;

/// <summary>
/// The kinds of jobs. The first jobs stay on the garage's own tile, later ones lead one, two and three tiles away.
/// All pay about the same for a minute of driving, later levels and delicate cargo a little more.
/// </summary>
static class MissionTable
{
    /// <summary>
    /// The distance decides how many tiles away the delivery point lies. If the route takes longer than <paramref name="Seconds"/>, another
    /// delivery point is chosen.
    /// </summary>
    readonly record struct Reach(float MinKm, float MaxKm, int Seconds);

    static readonly Reach local = new(0, 0, 810), near = new(0.5f, 2.4f, 1890), middle = new(2.5f, 4.8f, 2700), far = new(4.9f, 7.3f, 3420);

    static readonly eLocation[] locationsInAstana = [eLocation.Copenhagen, eLocation.Kalisz], locationsInMontevideo = [eLocation.Aarhus];

    /// <summary>
    /// The game offers three jobs at a time, which are neighbours in the list of unlocked jobs. So levels and cargo are mixed here: if the
    /// list were sorted by level, a company of a high level would often be offered beginners' jobs only.
    /// </summary>
    public static readonly List<MissionDefinition> Missions =
    [
        Job(15, "Beef for the Sunday Grill", 2, Medium, TrailerBoxRefrigerated, 0.10f, near, 1300, 180, locationsInMontevideo),
        Job(14, "Apples from the Steppe", 2, Medium, TrailerBoxRefrigerated, 0.10f, near, 1300, 180, locationsInAstana),
        Job(8, "Cross-City Express", 5, Challenging, TrailerBox, 0.10f, far, 3100, 420),
        Job(24, "Diesel for the Bus Depot", 3, Medium, OilTanker, 0.18f, near, 1650, 200),
        Job(6, "Gravel for the Ring Road", 2, Easy, Dumper, 0.06f, local, 740, 110),
        Job(23, "Glass for the Tallest Tower", 8, Challenging, TrailerBox, 0.35f, middle, 3900, 450),
        Job(9, "Ice Cream in July", 4, Medium, TrailerBoxRefrigerated, 0.15f, near, 1750, 220),
        Job(1, "Parcels Round the Corner", 1, Easy, TrailerBox, 0.08f, local, 600, 100),
        Job(3, "Sand for the Playground", 1, Easy, Dumper, 0.06f, local, 650, 100),
        Job(20, "Vaccines, Kept Cold", 5, Challenging, TrailerBoxRefrigerated, 0.25f, near, 2150, 250),
        Job(7, "Heating Oil", 3, Easy, OilTanker, 0.18f, local, 950, 120),
        Job(13, "Washing Machines", 2, Easy, TrailerBox, 0.10f, local, 780, 110),
        Job(18, "Salt Before the Frost", 4, Challenging, Dumper, 0.08f, middle, 2200, 300),
        Job(2, "Fresh Fruit", 1, Easy, TrailerBoxRefrigerated, 0.12f, local, 700, 100),
        Job(4, "School Furniture", 1, Easy, TrailerBox, 0.08f, local, 680, 100),
        Job(10, "Refinery Run", 5, Challenging, OilTanker, 0.20f, middle, 2700, 330),
        Job(16, "Topsoil for the New Park", 3, Medium, Dumper, 0.06f, near, 1400, 190),
        Job(5, "Frozen Fish", 2, Medium, TrailerBoxRefrigerated, 0.12f, near, 1350, 180),
        Job(21, "Rock for the Flood Wall", 6, Challenging, Dumper, 0.08f, middle, 2800, 360),
        Job(17, "Tonight's Concert Stage", 3, Medium, TrailerBox, 0.12f, near, 1550, 200),
        Job(11, "Four Hundred Birthday Cakes", 1, Easy, TrailerBoxRefrigerated, 0.20f, local, 800, 110),
        Job(22, "Kerosene for the Airport", 7, Challenging, OilTanker, 0.25f, far, 4000, 480),
        Job(19, "The Museum Is Moving", 4, Challenging, TrailerBox, 0.30f, near, 2100, 240),
        Job(12, "Pebbles for the Garden Show", 1, Easy, Dumper, 0.06f, local, 620, 100),

        // Each city has this job stored in a file. Its high level keeps it from being offered at random.
        Job(PlayerMissionOperations.TestMissionId, "Depot Shuttle", 1000, Easy, TrailerBox, 0.05f, local, 500, 100),
    ];

    static MissionDefinition Job(int id, string name, int level, eMissionDifficulty difficulty, eCargoType cargo, float penalty,
        Reach reach, int cash, int xp, params eLocation[] places) => new()
        {
            id = id,
            nameIdentifier = name,
            playerLevelRequirement = level,
            difficulty = difficulty,
            cargoType = cargo,
            cargoCollisionPenaltyPercentage = penalty,
            minDistance_KM = reach.MinKm,
            maxDistance_KM = reach.MaxKm,
            secondsToComplete = reach.Seconds,
            isRepeatable = true,
            locations = places,
            Rewards = [new() { type = eReward.Cash, value = cash }, new() { type = eReward.XP, value = xp }],
        };
}
