/*
 * Describes a report and lists those that the bench program can run. Program finds an entry by its
 * exact Name, including upper and lower case, and prints About in the help and above the results.
 * Unless it is told to run a report in its own process, it starts a child process that looks up
 * the same name and calls Run there; what Run prints reaches the parent as lines of text.
 * ReallyDraws decides whether that child gets GALLIUM_NOOP=1, and DependsOnMemory whether the
 * memory's speed is shown before Run.
 */
namespace Streethaul.Bench;

/// <param name="ReallyDraws">
/// Whether the graphics driver really draws. In most reports it doesn't: without a graphics card, drawing would hide the game's own cost.
/// </param>
/// <param name="DependsOnMemory">Whether the results depend on the speed of the machine's memory, which is then printed first.</param>
sealed record Report(string Name, string About, Action Run, bool ReallyDraws = false, bool DependsOnMemory = false);

/// <summary>All reports of ./bench. To add one, write a class that prints through <see cref="Figures"/>, and add a line here.</summary>
static class Reports
{
    /// <summary>
    /// The help and a run without arguments follow this order, whereas named reports run in the
    /// order of the words. Names must differ, because the lookup takes the first match: a second
    /// entry with the same name could never be run. A name longer than 12 characters would push its
    /// description out of the column. Creating the list runs nothing, as each entry only refers to
    /// a method. An entry without flags, such as "driving", runs with GALLIUM_NOOP=1 and without
    /// memory figures; "people" sets both flags, so it really draws and the memory's speed comes
    /// first.
    /// </summary>
    public static readonly Report[] All =
    [
        // From the map to the city
        new("maps", "speed of the built-in tile and directions services; damaged tiles, alone and in a drive", MapReport.Run),
        new("geometry", "time for the buildings of the densest tile; triangulation of all outlines of both cities", OutlineReport.Run),
        new("tiles", "time for each stage of the densest tile, relative to reading its text", TileReport.Run),
        new("lanes", "obstacles in lanes, and streets that end at a tile's border, in all tiles", LaneReport.Run),
        new("roads", "whether the traffic's roads fit the streets, in all tiles", RoadsReport.Run),
        new(
            "borders",
            "whether cars and people cross the borders of tiles, and none disappears there; random loading of tiles",
            BorderReport.Run),
        new("sounds", "loudness of a drive; WAVES=folder saves it and every sound as files", SoundReport.Run),
        new("streets", "time to build a street", StreetReport.Run),
        new("towns", "time to build and draw an authored town", TownReport.Run),
        new("city", "ten-minute drives through each city: slow frames, holes, flicker, popping, memory leaks", CityReport.Run),

        // The parts of a frame
        new(
            "traffic",
            "a thousand cars for ten minutes: whether they keep to lanes, distances and lights; then the time for up to 20,000",
            TrafficReport.Run,
            DependsOnMemory: true),
        new(
            "lines",
            "scenes transit…: whether buses, trams and trains keep to stops, lanes, rails and lights, and are spawned again",
            LineReport.Run),
        new(
            "pace",
            "speed of cars in the towns, and collisions at low frame rates; ONLY=town SEED=7 PICTURES=10",
            PaceReport.Run),
        new("rules", "scenes traffic-rules…: how cars pass a broken-down one, and why they wait", RulesReport.Run),
        new(
            "cars",
            "drives through each city at 50 and 90 km/h: density of traffic, and whether cars are spawned and removed out of view",
            CarsReport.Run),
        new(
            "people",
            "ten minutes of pedestrians in each city: pavements, lights, progress; then the time for up to 5,000",
            PeopleReport.Run,
            ReallyDraws: true,
            DependsOnMemory: true),
        new(
            "watch",
            "every scene with a city for 16 minutes: whatever looks wrong to an onlooker; ONLY=town,square SEEDS=3",
            WatchReport.Run),
        new(
            "seams",
            "whether people and cars recover from what is done to a town each second; ONLY=town SEED=7 ACTIONS=shot,sent",
            SeamsReport.Run),
        new("ground", "time to add a piece of ground to the physics", GroundCost.Run),
        new("driving", "time for truck and trailer in the physics", DriveCost.Run),
        new(
            "careless",
            "ten minutes along the pavements of each city, through all props: how long the truck gets stuck",
            CarelessReport.Run),
        new("entities", "time for entities that do nothing", EntityReport.Run),
        new("drawing", "time for culling, sorting and calls to the graphics driver", DrawingReport.Run),
        new("demos", "time to change roads under traffic, and for thousands of moving copies", DemosReport.Run),
        new("samples", "time for a gunfight on foot, relative to a quiet street", SamplesReport.Run),
        new("interface", "time for the screens in a frame", InterfaceReport.Run),
        new("mirrors", "triangles of both mirrors, relative to the main picture", MirrorReport.Run),

        // The whole game
        new("start", "time from ./play in a fresh clone until the truck can be driven", FirstMinuteReport.Run, ReallyDraws: true),
        new(
            "smooth",
            "every frame of ten minutes of jobs in each city: time and memory by system",
            SmoothReport.Run,
            DependsOnMemory: true),
        new(
            "route",
            "jobs in the streamed city and on prepared routes, in both cities: time, and memory leaks",
            PreparedRouteReport.Run),
        new("evening", "job after job: deliveries, errors, memory", EveningReport.Run),
        new("jobs", "duration of the jobs of each level in each place", JobLengthReport.Run),
        new("kills", "whether saved data survives when the game is killed at 50 random moments", KillReport.Run),
    ];
}
