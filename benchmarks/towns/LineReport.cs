/*
 * Checks public transport in every start scene whose name begins with "transit". Drive simulates a
 * long stretch of service, feeds the state of each frame to a LineWatch per vehicle and to watches
 * for stop lines and pace, and passes the results to Show. LeaveAndReturn then loads the scene
 * again and counts what remains after the camera has left, and what is missing after its return.
 * Both advance the host in steps of FrameTime, so durations are simulated seconds and not real
 * ones.
 */
using System.Numerics;
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Runs each scene with buses, trams and trains for 35 minutes. Then the camera leaves and returns repeatedly.</summary>
static class LineReport
{
    const float FrameTime = 1 / 50f;

    public static void Run()
    {
        foreach (var scene in StartScenes.All.Keys.Where(name => name.StartsWith("transit")))
        {
            Drive(scene);
            LeaveAndReturn(scene);
        }
    }

    /// <summary>
    /// The fixed seed gives each load the same sequence from the host's random generator. Scenes
    /// must be defined before one can be loaded by name. The caller has to dispose the host.
    /// </summary>
    static Host Load(string scene)
    {
        var host = new Host { Random = new Random(1) };
        GraphicsSettings.Of(host).Quality = 0;
        StartScenes.Define(host);
        host.Load(scene);
        return host;
    }

    static void Drive(string scene)
    {
        using var host = Load(scene);
        var entities = host.EntityWorld!.Entities;
        var vehicles = entities.Query().All<TrafficPublicTag, TrafficFixedRouteComponent, CarCapacityComponent>();
        var cars = entities.Query().All<TrafficTag, TrafficPathComponent, LocalTransform>().All<BoundsComponent>().None<TrailerEntityTag>();
        var watches = new Dictionary<Entity, LineWatch>();
        var pace = new PaceWatch();
        var stopLines = new StopLineWatch(entities);
        List<CarPose> trains = [], all = [];
        // Counts simulated seconds. If Figures.Minutes returns 35, this is 2100 s, or roughly
        // 105,000 frames of 0.02 s.
        for (float time = 0; time < 60 * Figures.Minutes(35); time += FrameTime)
        {
            host.Step(FrameTime);
            foreach (var vehicle in vehicles.ToArray())
            {
                // A vehicle gets its watch in the first frame in which the query finds it. Watches
                // are never removed, so a vehicle that disappears still counts in the results.
                if (!watches.TryGetValue(vehicle, out var watch))
                    watches[vehicle] = watch = new LineWatch(entities, vehicle, FrameTime);
                watch.Update();
            }
            CarPose.Read(entities, cars, all);
            all.Sort(static (a, b) => a.Car.Index.CompareTo(b.Car.Index)); // the watches need the same order in every frame
            pace.Update(all, host.EntityWorld.Time.ElapsedTime, FrameTime);
            trains.Clear();
            // Filtering keeps the order of the sorted list, so the trains are in order of their
            // index too, as the watch for stop lines needs.
            trains.AddRange(all.Where(car => entities.Has<TrainTag>(car.Car)));
            stopLines.Update(trains);
        }
        Show(scene, watches.Where(vehicle => !entities.Has<TrainTag>(vehicle.Key)).Select(bus => bus.Value).ToList(),
            watches.Where(vehicle => entities.Has<TrainTag>(vehicle.Key)).Select(train => train.Value).ToList());
        Figures.Show($"{scene}: stop lines that trams passed at red", stopLines.AtRed, 0, "");
        Figures.Show($"{scene}: share of time in which cars moved less than 5 m in 90 s", pace.StuckPercent, 0.5, "%");
    }

    /// <summary>
    /// Min and Max throw on an empty sequence. So each scene needs at least one bus, one tram or
    /// train, and one stay at a stop that was followed by another stay of the same vehicle.
    /// </summary>
    static void Show(string scene, List<LineWatch> buses, List<LineWatch> trains)
    {
        Figures.AtLeast($"{scene}: laps of the slowest bus", buses.Min(bus => bus.Laps), 5, "");
        Figures.AtLeast($"{scene}: stops of its line", buses.Min(bus => bus.Stops.Count()), 3, "");
        Figures.Show($"{scene}: stops that a bus skipped", buses.Sum(bus => bus.StopsLeftOut), 0, "");
        Figures.AtLeast($"{scene}: shortest stay at a stop", buses.Concat(trains).SelectMany(vehicle => vehicle.Stays).Min(), 6, "s");
        Figures.Show(
            $"{scene}: vehicles with a wrong number of passengers",
            buses.Concat(trains).Count(v => v.HadWrongNumberOfSeats),
            0,
            "");
        // One lane change is expected per lap, and a difference of one is allowed because the run
        // can begin and end in the middle of a lap. With 7 laps, 8 changes give 0, but 10 changes
        // give 3 - 1 = 2. Max keeps an exact match from counting as -1.
        Figures.Show(
            $"{scene}: laps without exactly one lane change of the bus",
            buses.Sum(bus => Math.Max(Math.Abs(bus.LaneChanges - bus.Laps) - 1, 0)),
            0,
            "");
        Figures.AtLeast($"{scene}: laps of the slowest tram or train", trains.Min(train => train.Laps), 10, "");
        Figures.Show($"{scene}: largest distance of a carriage from its rail", trains.Max(train => train.FarthestOffRail), 0.15, "m");
        Figures.Show(
            $"{scene}: largest error of a gap between carriages on a straight",
            trains.Max(train => train.WorstGap),
            0.5,
            "m");
    }

    /// <summary>
    /// Moves the camera away and back repeatedly. Each time, all vehicles are removed while it is away, and the lines have to fill up
    /// again.
    /// </summary>
    static void LeaveAndReturn(string scene)
    {
        const int times = 20;
        const float away = 5, back = 14; // seconds
        using var host = Load(scene);
        var entities = host.EntityWorld!.Entities;
        var lines = entities.Query().All<TrafficPublicRouteCapacityComponent, TrafficPublicRouteSettings>();
        var eye = VisibleWorld.Of(host).MainCamera!.Transform;
        var home = eye.Position;
        int vehicles = 0, takenStops = 0, sounds = 0, missing = 0;
        // Lets the lines fill up with vehicles before the camera leaves for the first time.
        Step(30);
        for (var i = 0; i < times; i++)
        {
            // The offset is added to the stored home position, so the trips don't add up and the
            // camera returns to exactly the same place.
            eye.Position = home + new Vector3(3000, 0, 0);
            Step(away);
            // Carriages are counted by a query of their own, in addition to the vehicles on fixed
            // routes. The counts of all trips are summed, so a single leftover in any of them
            // shows in the result.
            vehicles +=
                entities.Query().All<TrafficTag, TrafficFixedRouteComponent>().Count + entities.Query().All<TrafficWagonComponent>().Count;
            takenStops += entities.Query().All<TrafficNodeSettingsComponent, TrafficNodeCapacityComponent>().ToArray().Count(IsTakenStop);
            // One looped sound always exists, the murmur of the crowd. So it isn't counted.
            sounds += host.FindAll<AudioSourceBehaviour>().Count(source => source.IsActiveAndEnabled && source.audioSource.Loops) - 1;
            eye.Position = home;
            Step(back);
            missing += lines.ToArray().Sum(Missing);
        }
        Figures.Show($"{scene}: vehicles left over while the camera was away, {times} times", vehicles, 0, "");
        Figures.Show($"{scene}: stops that stayed reserved without a vehicle", takenStops, 0, "");
        Figures.Show($"{scene}: sounds left over", sounds, 0, "");
        Figures.Show($"{scene}: vehicles still missing {back} s after its return", missing, 0, "");

        void Step(float seconds)
        {
            for (float time = 0; time < seconds; time += FrameTime)
                host.Step(FrameTime);
        }

        // Whether the stop is still reserved for a removed vehicle. The shuttle is never removed, so its station may be reserved.
        bool IsTakenStop(Entity node) =>
            entities.Read<TrafficNodeSettingsComponent>(node).TrafficNodeType == TrafficNodeType.TrafficPublicStop
            && entities.Read<TrafficNodeCapacityComponent>(node) is { Capacity: 0 } stop && !entities.Exists(stop.CarEntity);

        // A line that may have 4 vehicles and has 3 adds 1.
        int Missing(Entity line) =>
            entities.Read<TrafficPublicRouteSettings>(line).MaxVehicleCount
            - entities.Read<TrafficPublicRouteCapacityComponent>(line).CurrentVehicleCount;
    }
}
