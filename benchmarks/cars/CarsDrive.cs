using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Features;
using Streethaul.Sim;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>The automatic player does job after job in one city, as fast as he is told, and looks round for cars.</summary>
sealed class CarsDrive : IDisposable
{
    const float FrameSeconds = 1 / 30f, SecondsPerCount = 1;
    const int FramesPerLook = 3;

    /// <summary>So many houses stand within so many metres where a city is built up. In the middle of Astana they are large.</summary>
    const int ManyHouses = 8;
    const float Round = 200;

    readonly TimedGame game;
    readonly float speedKmh;
    readonly CarsInSight sight = new();
    readonly CarsOnRoad road = new();
    readonly LifeNearTruck life;
    readonly List<double> nearInTown = [], nearOutside = [], nearAtFirst = [];
    EntityWorld? world;
    double seconds, metres;

    public CarsDrive(string city, float speedKmh)
    {
        game = new TimedGame("--quality", "2", "--city", city);
        this.speedKmh = speedKmh;
        life = new LifeNearTruck(DriveReach.Of(game.Host));
    }

    public void Run(double minutes)
    {
        for (var frame = 0; seconds < minutes * 60; frame++)
        {
            if (!TimedGame.IsOnRoad)
            {
                world = null;
                game.PlayUntil(static () => TimedGame.IsOnRoad);
            }
            game.Frame(FrameSeconds, hurries: true);
            if (game.Host.EntityWorld is not { } running || !TimedGame.IsOnRoad) continue;
            var truck = game.Host.FindAll<PalloweCarController>().Single().Transform.Position;
            if (running != world) Begin(running, truck);
            seconds += FrameSeconds;
            metres += MathF.Abs(game.Host.FindAll<PalloweCarController>().Single().currentSpeed) / 3.6f * FrameSeconds;
            if (frame % FramesPerLook == 0) Look(running, truck);
            if (frame % (int)(SecondsPerCount / FrameSeconds) == 0) (IsInTown(truck) ? nearInTown : nearOutside).Add(road.CountNear(truck));
        }
    }

    void Begin(EntityWorld running, Vector3 truck)
    {
        world = running;
        game.Host.FindAll<Autopilot>().Single().topSpeed = speedKmh;
        sight.Begin();
        road.Begin();
        life.Begin();
        road.Look(running.Entities, seconds);
        nearAtFirst.Add(road.CountNear(truck));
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
                if (Vector3.Distance(house.featureCenter, truck) < Round) houses++;
        return houses >= ManyHouses;
    }

    public void Show()
    {
        Figures.Note($"{seconds:0} s, {metres / 1000:0.0} km, {nearAtFirst.Count} jobs, {nearInTown.Count * SecondsPerCount:0} s among many houses");
        Figures.AtLeast("cars within 100 m of the truck where the city is built up, on average", Mean(nearInTown), 10, "");
        Figures.Tell("the same elsewhere", Mean(nearOutside), "");
        Figures.AtLeast("the fewest when the cover lifts", nearAtFirst.Min(), 8, "");
        ShowCases("drawn cars that came before one's eyes", sight.Came);
        ShowCases("drawn cars that went before one's eyes", sight.Went);
        life.Show();
        ShowCases("cars put into others or the truck", road.PutIntoOthers);
        ShowCases("cars below the ground", road.Fallen);
        Figures.Show("errors in the log", game.Host.LogLines.Errors.Count(), 0, "");
        foreach (var error in game.Host.LogLines.Errors.Take(3)) Figures.Note($"  {error}");
    }

    static double Mean(List<double> counts) => counts.Count == 0 ? 0 : counts.Average();

    internal static void ShowCases(string what, List<string> cases)
    {
        Figures.Show(what, cases.Count, 0, "");
        foreach (var one in cases.Take(5)) Figures.Note($"  {one}");
    }

    public void Dispose() => game.Dispose();
}
