/*
 * Plays the game in a temporary folder and gathers figures until enough time on the road has
 * passed. Step runs each frame and records its costs, which PeopleMemory reads after each frame on
 * the road. At every sixth frame number, if on the road, the poses of the pedestrians are read
 * once and handed to three watches. Begin builds the pedestrian query again when the entity world
 * changes. Show prints what Run has gathered, so it has to come after it.
 */
using System.Diagnostics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Lets the autopilot drive through a city without a renderer, and checks how the people behave.</summary>
sealed class PeopleDrive : IDisposable
{
    const float FrameSeconds = 1 / 30f;
    const int FramesPerCheck = 6, Quality = 1;

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-bench").FullName;
    readonly Host host = new();
    readonly FrameCosts costs = new();
    readonly List<PersonPose> poses = [];
    readonly PavementWatch pavement = new();
    readonly ProgressWatch progress = new();
    readonly SurroundingsWatch surroundings = new();
    readonly PeopleMemory memory;
    EntityWorld? world;
    Query people = null!;
    double seconds;

    public PeopleDrive(eLocation city)
    {
        PilotSettings.Of(host).IsOn = true;
        host.Random = new SeededRandom(1);
        host.SetService(new PersistentFolder(folder));
        var graphics = GraphicsSettings.Of(host);
        graphics.Quality = Quality;
        graphics.IsFixed = true;
        host.ServiceOrNew<GameAssets>().locationData.FirstLocation = city;
        host.Watch = costs;
        // Takes the same object as host.Watch, since the memory figures are read from it and reset
        // in it.
        memory = new PeopleMemory(costs);
        Scenes.Define(host);
        Servers.Connect(host);
        host.Load(Scenes.Title);
    }

    public void Run(double minutes)
    {
        // Only frames on the road add to seconds, while frame counts all of them. Ten minutes take
        // about 18,000 frames on the road, plus those spent elsewhere.
        for (var frame = 0; seconds < minutes * 60; frame++)
        {
            Step();
            if (!TimedGame.IsOnRoad || host.EntityWorld is not { } running)
            {
                // Makes the next frame on the road call Begin, even if the world is still the
                // same, so that changes during the break don't count as people who appeared or
                // disappeared.
                world = null;
                continue;
            }
            seconds += FrameSeconds;
            // The query is null until the first Begin, so this has to precede memory.Update.
            if (running != world)
                Begin(running);
            memory.Update(people);
            if (frame % FramesPerCheck == 0)
                Update(running);
        }
    }

    /// <summary>Runs one frame. While worker tasks prepare the map, it takes as long as in play, so that they can keep up.</summary>
    void Step()
    {
        var start = Stopwatch.GetTimestamp();
        costs.Begin();
        host.Step(FrameSeconds);
        costs.End();
        // A step of 10 ms leaves about 23 ms to sleep. On the road with the map ready there is no
        // wait, so the drive runs faster than in play if the machine can.
        var rest = FrameSeconds - Stopwatch.GetElapsedTime(start).TotalSeconds;
        if (rest > 0 && (!TimedGame.IsOnRoad || CityRun.IsPreparingTiles))
            Thread.Sleep(TimeSpan.FromSeconds(rest));
    }

    void Begin(EntityWorld running)
    {
        world = running;
        people = running.Entities.Query().All<LocalTransform, StateComponent, DestinationComponent>().All<PedestrianMovementSettings>();
        surroundings.Forget();
    }

    void Update(EntityWorld running)
    {
        PersonPose.ReadAll(running.Entities, people, poses);
        var truck = host.FindAll<PalloweCarController>().Single().Transform;
        pavement.Update(running.Entities, poses);
        // Checks are 6 frames apart, so each one adds 0.2 s to the time of a person who doesn't
        // get on.
        progress.Update(poses, truck.Position, running.Time.ElapsedTime, FramesPerCheck * FrameSeconds);
        surroundings.Update(poses, truck.Position, truck.Forward);
    }

    public void Show()
    {
        Figures.Note($"{seconds:0} s on the road, {poses.Count} people at the end");
        Figures.Show("time that people spend on asphalt without crossing", pavement.OnAsphaltPercent, 1, "%");
        Figures.Note($"    {pavement.Doing}");
        Figures.Show("people who walk for 10 s and move less than 2 m", progress.Stuck.Count, 0, "");
        foreach (var one in progress.Stuck.Take(8))
            Figures.Note($"    {one}");
        Figures.Show("people who leave the kerb at red", pavement.LeftAtRed, 0, "");
        Figures.Tell("  at a light of any colour", pavement.LeftAtLight, "");
        // Falls are divided by the minutes on the road: 4 in 10 minutes give 0.4.
        Figures.Show("people knocked down on the pavement, a minute", pavement.HitOnPavement / (seconds / 60), 0.5, "");
        Figures.Show("people knocked down on a road, a minute", pavement.HitOnRoad / (seconds / 60), 2, "");
        Figures.AtLeast("share of talkers in the direction with the fewest, relative to all", surroundings.LeastTalk, 0.5, "");
        Figures.Tell(
            "people on the next 100 m of the street",
            surroundings.MedianAhead,
            "",
            $"{surroundings.FewestAhead} to {surroundings.MostAhead} most of the time");
        Figures.Show("people who appear in view within 100 m", surroundings.Appeared, 0, "");
        Figures.Show("people who disappear in view within 100 m", surroundings.Disappeared, 0, "");
        memory.Show();
        Figures.Show("errors in the log", host.LogLines.Errors.Count(), 0, "");
        foreach (var error in host.LogLines.Errors.Take(3))
            Figures.Note($"{error}");
    }

    public void Dispose()
    {
        // The host goes first, because its persistent files are in the folder.
        host.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
