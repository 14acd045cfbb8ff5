namespace Streethaul.Bench;

/// <param name="ReallyDraws">
/// All others switch the graphics driver's own work off, which would hide the game's where there is no graphics card.
/// </param>
/// <param name="HangsOnMemory">Its figures say little without the speed of the machine's memory, which then stands above them.</param>
sealed record Report(string Name, string About, Action Run, bool ReallyDraws = false, bool HangsOnMemory = false);

/// <summary>All that ./bench measures. A new report is a class that prints through <see cref="Figures"/>, and a line here.</summary>
static class Reports
{
    public static readonly Report[] All =
    [
        // From the map to the city
        new("maps", "answers of the built-in tile and directions services; damaged tiles, alone and in a drive", MapReport.Run),
        new("geometry", "the buildings of the densest tile; surfaces for all outlines of both cities", OutlineReport.Run),
        new("tiles", "the stages of the densest tile against reading its text", TileReport.Run),
        new("lanes", "what stands in a truck's way, and streets that break off, in all tiles", LaneReport.Run),
        new("roads", "whether the traffic's roads fit the streets, in all tiles", RoadsReport.Run),
        new(
            "borders",
            "whether cars and people cross from tile to tile, and none vanishes or turns round there; tiles that come and go at random",
            BorderReport.Run),
        new("sounds", "how loud a drive is; WAVES=folder writes it and every sound out", SoundReport.Run),
        new("streets", "laying a street", StreetReport.Run),
        new("towns", "laying out and drawing an authored town", TownReport.Run),
        new("city", "ten-minute drives through each city: slow frames, holes, flicker, things that pop up, leftovers", CityReport.Run),

        // The parts of a frame
        new(
            "traffic",
            "a thousand cars for ten minutes: do they keep their lanes, distances and lights; then the cost of up to 20,000",
            TrafficReport.Run,
            HangsOnMemory: true),
        new(
            "lines",
            "the scenes transit…: whether buses, trams and trains keep their stops, lanes, rails and lights, and come back",
            LineReport.Run),
        new(
            "pace",
            "how fast cars get on in the towns, and whether they hit each other where pictures come slowly; ONLY=town SEED=7 PICTURES=10",
            PaceReport.Run),
        new("rules", "the scenes traffic-rules…: how cars get past one that has broken down, and for whom they wait", RulesReport.Run),
        new(
            "cars",
            "drives through each city at 50 and 90 km/h: how busy the streets are, and whether cars come and go unseen",
            CarsReport.Run),
        new(
            "people",
            "ten minutes among the people of each city: pavements, lights, progress; then the cost of up to 5,000",
            PeopleReport.Run,
            ReallyDraws: true,
            HangsOnMemory: true),
        new(
            "seams",
            "whether anybody falls between two systems when something happens to a town each second; ONLY=town SEED=7 ACTIONS=shot,sent",
            SeamsReport.Run),
        new("ground", "adding a piece of ground to the physics", GroundCost.Run),
        new("driving", "truck and trailer in the physics", DriveCost.Run),
        new(
            "careless",
            "ten minutes along the pavements of each city, through all that stands there: how long the truck is ever held",
            CarelessReport.Run),
        new("entities", "what the simulation pays for entities that only stand there", EntityReport.Run),
        new("drawing", "culling, sorting and the calls to the graphics driver", DrawingReport.Run),
        new("demos", "reshaping roads under traffic, and swarms of moving copies", DemosReport.Run),
        new("samples", "a gunfight of the sample player against a quiet street", SamplesReport.Run),
        new("interface", "the screens' share of a frame", InterfaceReport.Run),
        new("mirrors", "the triangles of both mirrors against those of the main picture", MirrorReport.Run),

        // The whole game
        new("start", "the first minute: from ./play in a fresh clone to the wheel", FirstMinuteReport.Run, ReallyDraws: true),
        new(
            "smooth",
            "every frame of ten minutes of jobs in each city: who takes time, who takes memory",
            SmoothReport.Run,
            HangsOnMemory: true),
        new(
            "route",
            "both ways of driving in both cities, then prepared routes in a row: what they cost and leave behind",
            PreparedRouteReport.Run),
        new("evening", "job after job: deliveries, errors, memory", EveningReport.Run),
        new("jobs", "how long the jobs of each level take in each place", JobLengthReport.Run),
        new("kills", "the company after the game was killed at 50 random moments", KillReport.Run),
    ];
}
