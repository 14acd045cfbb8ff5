/*
 * Drives a truck at constant speed through job after job and collects figures about the cars
 * around it. Run plays the jobs, and the game calls OnFrame, which moves the truck, advances the
 * clock, checks the cars and ends the job when its time is up. Begin prepares the trackers
 * whenever a new entity world appears. The lists and the cases found grow over all jobs, and Show
 * reports them at the end.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Features;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>Moves the truck quickly through one city from several starts, and checks the cars around it.</summary>
sealed class CarsDrive : IDisposable
{
    const int Medium = 2, FramesPerCheck = 3, FramesPerCount = 30;

    /// <summary>
    /// A place with this many houses within <see cref="TownRadius"/> metres counts as built up. The number is small, because houses in
    /// Astana are large.
    /// </summary>
    const int ManyHouses = 8;
    const float TownRadius = 200;

    /// <summary>The next drive begins after this time.</summary>
    const float SecondsPerDrive = 150;

    readonly SelfPlayedGame game;
    readonly float speedKmh;
    readonly CarsInSight sight = new();
    readonly CarsOnRoad road = new();
    readonly LifeNearTruck life;
    readonly List<double> nearInTown = [], nearOutside = [], nearAtFirst = [], all = [], standing = [];
    /// <summary>
    /// The world that the current truck and trackers belong to. It is null until a job is on the
    /// road, which makes OnFrame call Begin before it uses the truck.
    /// </summary>
    EntityWorld? world;
    TruckInHaste truck = null!;
    /// <summary>
    /// Seconds and metres count time and distance on the road over all jobs, and began is the value
    /// of seconds when the current job started.
    /// </summary>
    double seconds, metres, began;
    int frame;

    public CarsDrive(eLocation city, float speedKmh)
    {
        game = new SelfPlayedGame(city, seed: 1);
        var graphics = GraphicsSettings.Of(game.Host);
        graphics.Quality = Medium;
        graphics.IsFixed = true;
        this.speedKmh = speedKmh;
        life = new LifeNearTruck(CityReach.Of(game.Host));
    }

    public void Run(double minutes)
    {
        // Only OnFrame advances the clock, so loading and menus don't count. The limit is checked
        // between jobs: 10 minutes take four jobs if each lasts its full 150 s, and more if some
        // end early.
        while (seconds < minutes * 60)
        {
            // Makes the next job start with Begin, even if it got the same world object again.
            world = null;
            if (game.PlayJob(onPreparedRoute: false, OnFrame) is null)
                throw new InvalidOperationException("The game is stuck.");
        }
    }

    void OnFrame()
    {
        if (game.Host.EntityWorld is not { } running || !TimedGame.IsOnRoad)
            return;
        if (running != world)
            Begin(running);
        metres += truck.Move(SelfPlayedGame.FrameTime);
        seconds += SelfPlayedGame.FrameTime;
        if (++frame % FramesPerCheck == 0)
            CheckCars(running, truck.Position);
        // Because 30 is a multiple of 3, the cars were updated just above in the same frame. If
        // that changes, the counts use an older list.
        if (frame % FramesPerCount == 0)
            Count();
        if (seconds - began > SecondsPerDrive)
            MissionVisualizationManager.instance!.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
    }

    void Begin(EntityWorld running)
    {
        world = running;
        began = seconds;
        truck = new TruckInHaste(game.Host, speedKmh);
        sight.Begin();
        road.Begin();
        life.Begin();
        // The count below needs a list of this world's cars. As the first update after a reset, it
        // only records the cars as known and reports none as spawned inside others.
        road.Update(running.Entities, seconds);
        nearAtFirst.Add(road.CountNear(truck.Position));
    }

    void Count()
    {
        (IsInTown(truck.Position) ? nearInTown : nearOutside).Add(road.CountNear(truck.Position));
        all.Add(road.CountAll);
        standing.Add(road.CountStanding(world!.Entities));
    }

    void CheckCars(EntityWorld running, Vector3 truck)
    {
        road.Update(running.Entities, seconds);
        sight.Update(running.Entities, truck, seconds);
        life.Update(running.Entities, truck, seconds);
    }

    /// <summary>
    /// Compares the centres of houses, over all tiles that are ready. A tile without buildings adds
    /// nothing.
    /// </summary>
    static bool IsInTown(Vector3 truck)
    {
        var houses = 0;
        foreach (var tile in TileData.ReadyTiles)
            foreach (var house in tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot) ?? [])
                if (Vector3.Distance(house.featureCenter, truck) < TownRadius)
                    houses++;
        return houses >= ManyHouses;
    }

    public void Show()
    {
        // Gives the number of samples as seconds, which holds as long as FramesPerCount frames
        // last one second.
        Figures.Note($"{seconds:0} s, {metres / 1000:0.0} km, {nearAtFirst.Count} jobs, {nearInTown.Count} s among many houses");
        Figures.AtLeast("cars within 100 m of the truck where the city is built up, on average", Mean(nearInTown), 10, "");
        Figures.Tell("  elsewhere", Mean(nearOutside), "");
        // The share is taken over all samples together: 10 of 40 and 20 of 60 standing cars make
        // 30 %.
        Figures.Tell("all cars of the city, on average", Mean(all), "", $"{100 * standing.Sum() / all.Sum():0} % stand");
        // Min throws on an empty list, so at least one job must have reached the road before.
        Figures.AtLeast("fewest cars near the truck when the loading screen disappears", nearAtFirst.Min(), 8, "");
        Figures.ShowCases("cars that appeared in view", sight.Appeared);
        Figures.ShowCases("cars that disappeared in view", sight.Disappeared);
        life.Show();
        Figures.ShowCases("cars that were spawned inside others or the truck", road.PutIntoOthers);
        Figures.ShowCases("cars below the ground", road.Fallen);
        Figures.ShowCases("errors in the log", [.. game.Host.LogLines.Errors]);
    }

    /// <summary>
    /// Average would throw on an empty list, for example if the truck never came through a built-up
    /// area.
    /// </summary>
    static double Mean(List<double> counts) => counts.Count == 0 ? 0 : counts.Average();

    public void Dispose() => game.Dispose();
}
