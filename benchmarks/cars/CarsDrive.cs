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

/// <summary>Hurries through one city from several starts, and looks round for cars.</summary>
sealed class CarsDrive : IDisposable
{
    const int Medium = 2, FramesPerLook = 3, FramesPerCount = 30;

    /// <summary>So many houses stand within so many metres where a city is built up. In the middle of Astana they are large.</summary>
    const int ManyHouses = 8;
    const float Round = 200;

    /// <summary>Then the next drive begins.</summary>
    const float SecondsPerDrive = 150;

    readonly Evening evening;
    readonly float speedKmh;
    readonly CarsInSight sight = new();
    readonly CarsOnRoad road = new();
    readonly LifeNearTruck life;
    readonly List<double> nearInTown = [], nearOutside = [], nearAtFirst = [], all = [], standing = [];
    EntityWorld? world;
    TruckInHaste truck = null!;
    double seconds, metres, began;
    int frame;

    public CarsDrive(eLocation city, float speedKmh)
    {
        evening = new Evening(city, seed: 1, xp: 0);
        var graphics = GraphicsSettings.Of(evening.Host);
        graphics.Quality = Medium;
        graphics.IsFixed = true;
        this.speedKmh = speedKmh;
        life = new LifeNearTruck(DriveReach.Of(evening.Host));
    }

    public void Run(double minutes)
    {
        while (seconds < minutes * 60)
        {
            world = null;
            if (evening.PlayJob(onPreparedRoute: false, GoOn) is null)
                throw new InvalidOperationException("The game is stuck.");
        }
    }

    void GoOn()
    {
        if (evening.Host.EntityWorld is not { } running || !TimedGame.IsOnRoad)
            return;
        if (running != world)
            Begin(running);
        metres += truck.Move(Evening.FrameTime);
        seconds += Evening.FrameTime;
        if (++frame % FramesPerLook == 0)
            Look(running, truck.Position);
        if (frame % FramesPerCount == 0)
            Count();
        if (seconds - began > SecondsPerDrive)
            MissionVisualizationManager.instance!.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
    }

    void Begin(EntityWorld running)
    {
        world = running;
        began = seconds;
        truck = new TruckInHaste(evening.Host, speedKmh);
        sight.Begin();
        road.Begin();
        life.Begin();
        road.Look(running.Entities, seconds);
        nearAtFirst.Add(road.CountNear(truck.Position));
    }

    void Count()
    {
        (IsInTown(truck.Position) ? nearInTown : nearOutside).Add(road.CountNear(truck.Position));
        all.Add(road.CountAll);
        standing.Add(road.CountStanding(world!.Entities));
    }

    void Look(EntityWorld running, Vector3 truck)
    {
        road.Look(running.Entities, seconds);
        sight.Look(running.Entities, truck, seconds);
        life.Look(running.Entities, truck, seconds);
    }

    static bool IsInTown(Vector3 truck)
    {
        var houses = 0;
        foreach (var tile in TileData.ReadyTiles)
            foreach (var house in tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot) ?? [])
                if (Vector3.Distance(house.featureCenter, truck) < Round)
                    houses++;
        return houses >= ManyHouses;
    }

    public void Show()
    {
        Figures.Note($"{seconds:0} s, {metres / 1000:0.0} km, {nearAtFirst.Count} jobs, {nearInTown.Count} s among many houses");
        Figures.AtLeast("cars within 100 m of the truck where the city is built up, on average", Mean(nearInTown), 10, "");
        Figures.Tell("the same elsewhere", Mean(nearOutside), "");
        Figures.Tell("cars altogether, on average", Mean(all), "", $"{100 * standing.Sum() / all.Sum():0} % stand");
        Figures.AtLeast("the fewest when the cover lifts", nearAtFirst.Min(), 8, "");
        Figures.ShowCases("drawn cars that came before one's eyes", sight.Came);
        Figures.ShowCases("drawn cars that went before one's eyes", sight.Went);
        life.Show();
        Figures.ShowCases("cars put into others or the truck", road.PutIntoOthers);
        Figures.ShowCases("cars below the ground", road.Fallen);
        Figures.ShowCases("errors in the log", [.. evening.Host.LogLines.Errors]);
    }

    static double Mean(List<double> counts) => counts.Count == 0 ? 0 : counts.Average();

    public void Dispose() => evening.Dispose();
}
