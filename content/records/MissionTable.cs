namespace Streethaul.Content;

using static eCargoType;
using static eMissionDifficulty;

/// <summary>
/// The kinds of jobs. The first jobs stay on the garage's own tile, later ones lead one, two and three tiles away. A local job takes some
/// 6 minutes, a near one 16, and the farthest half an hour. A minute of the last jobs pays more than twice as much as one of the first.
/// </summary>
static class MissionTable
{
    /// <summary>
    /// The distance decides how many tiles away the delivery point lies. <paramref name="Seconds"/> is the time until the deadline. If the
    /// route is too long for it, another delivery point is chosen.
    /// </summary>
    readonly record struct Reach(float MinKm, float MaxKm, int Seconds);

    static readonly Reach local = new(0, 0, 810), near = new(0.5f, 2.4f, 1890), middle = new(2.5f, 4.8f, 2700), far = new(4.9f, 7.3f, 3420);

    static readonly eLocation[] locationsInAstana = [eLocation.Copenhagen, eLocation.Kalisz], locationsInMontevideo = [eLocation.Aarhus];

    /// <summary>
    /// The game offers three jobs at a time, which are neighbours in the list of unlocked jobs. So levels and cargo are mixed here. At
    /// least one of three neighbours requires the company's level, or a level that is at most two lower. If the list were sorted by level,
    /// a company of a high level would often be offered beginners' jobs only.
    /// </summary>
    public static readonly List<MissionDefinition> Missions =
    [
        Job(16, "Topsoil for the New Park", 4, Medium, Dumper, 0.03f, near, 2150, 320),
        Job(19, "The Museum Is Moving", 6, Challenging, TrailerBox, 0.16f, near, 3000, 400),
        Job(22, "Kerosene for the Airport", 9, Challenging, OilTanker, 0.14f, far, 7700, 960),
        Job(2, "Fresh Fruit", 1, Easy, TrailerBoxRefrigerated, 0.06f, local, 700, 100),
        Job(34, "Racing Cars for the Final", 10, Challenging, TrailerBox, 0.14f, far, 8600, 1060),
        Job(10, "Refinery Run", 7, Challenging, OilTanker, 0.12f, middle, 5000, 650),
        Job(6, "Gravel for the Ring Road", 3, Medium, Dumper, 0.03f, near, 1900, 300),
        Job(37, "Computers for the Bank", 8, Challenging, TrailerBox, 0.14f, middle, 5900, 720),
        Job(20, "Vaccines, Kept Cold", 6, Challenging, TrailerBoxRefrigerated, 0.14f, near, 3000, 400),
        Job(1, "Parcels Round the Corner", 1, Easy, TrailerBox, 0.05f, local, 600, 100),
        Job(32, "Syrup for the Lemonade Works", 10, Challenging, OilTanker, 0.10f, far, 8300, 1040),
        Job(26, "Asphalt, Still Hot", 7, Challenging, Dumper, 0.04f, near, 3300, 430),
        Job(5, "Frozen Fish", 3, Medium, TrailerBoxRefrigerated, 0.07f, near, 2000, 310),
        Job(31, "A Mirror for the Telescope", 9, Challenging, TrailerBox, 0.18f, far, 8000, 990),
        Job(30, "Marble for the Station", 9, Challenging, Dumper, 0.05f, far, 7500, 940),
        Job(7, "Heating Oil", 4, Medium, OilTanker, 0.10f, near, 2250, 330),
        Job(25, "Pianos for the Opera", 7, Challenging, TrailerBox, 0.14f, middle, 5100, 660),
        Job(35, "Medicine for Five Clinics", 10, Challenging, TrailerBoxRefrigerated, 0.14f, middle, 7300, 860),
        Job(3, "Sand for the Playground", 1, Easy, Dumper, 0.03f, local, 650, 100),
        Job(17, "Tonight's Concert Stage", 5, Medium, TrailerBox, 0.08f, near, 2500, 350),
        Job(28, "Fuel for the Power Station", 8, Challenging, OilTanker, 0.12f, far, 7000, 880),
        Job(11, "Four Hundred Birthday Cakes", 1, Easy, TrailerBoxRefrigerated, 0.12f, local, 800, 110),
        Job(18, "Salt Before the Frost", 6, Challenging, Dumper, 0.03f, middle, 4300, 580),
        Job(27, "Milk for Every School", 8, Challenging, TrailerBoxRefrigerated, 0.08f, far, 6900, 870),
        Job(13, "Washing Machines", 2, Easy, TrailerBox, 0.06f, local, 780, 120),
        Job(36, "Stones of the Old Cathedral", 10, Challenging, Dumper, 0.08f, far, 8300, 1040),
        Job(9, "Ice Cream in July", 5, Medium, TrailerBoxRefrigerated, 0.09f, near, 2550, 350),
        Job(8, "Cross-City Express", 8, Challenging, TrailerBox, 0.06f, far, 6900, 870),
        Job(12, "Pebbles for the Garden Show", 1, Easy, Dumper, 0.03f, local, 620, 100),
        Job(24, "Diesel for the Bus Depot", 5, Medium, OilTanker, 0.10f, middle, 4000, 540),
        Job(23, "Glass for the Tallest Tower", 8, Challenging, TrailerBox, 0.18f, middle, 6000, 740),
        Job(15, "Beef for the Sunday Grill", 2, Medium, TrailerBoxRefrigerated, 0.07f, near, 1800, 270, locationsInMontevideo),
        Job(14, "Apples from the Steppe", 2, Medium, TrailerBoxRefrigerated, 0.07f, near, 1800, 270, locationsInAstana),
        Job(21, "Rock for the Flood Wall", 7, Challenging, Dumper, 0.03f, middle, 4800, 630),
        Job(33, "A Wedding Cake, Nine Tiers", 10, Challenging, TrailerBoxRefrigerated, 0.18f, far, 8800, 1080),
        Job(4, "School Furniture", 1, Easy, TrailerBox, 0.05f, local, 680, 100),
        Job(38, "Liquid Chocolate", 10, Challenging, OilTanker, 0.12f, far, 8500, 1050),
        Job(29, "Orchids by Morning", 9, Challenging, TrailerBoxRefrigerated, 0.16f, middle, 6700, 790),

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
