using System.Collections;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Builds the roads of the traffic from the streets of the map's tiles. A worker task reads and builds them. Then a few pieces are added to
/// the running city in each frame, and removed in the same way.
/// </summary>
public sealed class MapRoads : SceneComponent, ITrafficRoads
{
    /// <summary>How many pieces are removed in a frame. It takes less than a millisecond, and a tile is gone after two seconds.</summary>
    internal const int RemovedPerFrame = 16;

    /// <summary>How many pieces a worker task prepares at once. They are added in one frame or more.</summary>
    internal const int PreparedAtOnce = 64;

    /// <summary>Time for adding pieces in a frame. With it, a tile is complete after two seconds.</summary>
    internal const double MillisecondsPerFrame = 1;

    // While the loading screen covers the city, frames may be slow, so more is done in each.
    const int PiecesPerCoveredFrame = 128;
    const int StepsPerCoveredFrame = 8;

    // Enough for four of the densest tiles, with all cars and pedestrians.
    const int MostPaths = 1 << 15;
    const int MostEntities = 1 << 17;

    readonly List<MapTileRoads> addedRoads = [];
    RuntimeRoadManagerCustom manager = null!;
    int runningChanges;

    /// <summary>Whether the loading screen still covers the city. It does until the first roads and the truck are there.</summary>
    public bool IsCovered { get; set; } = true;

    public bool IsReady => manager.Init;
    public bool InProgress => runningChanges > 0 || manager.InProgress;

    /// <summary>The roads that are completely added.</summary>
    internal IReadOnlyList<MapTileRoads> AddedRoads => addedRoads;

    protected override void Wake()
    {
        manager = Object.GetOrAdd<RuntimeRoadManagerCustom>();
        manager.OnInitialized += () => ReserveMemory(manager);
        Host.SetService<ITrafficRoads>(this);
    }

    protected override void Removed()
    {
        if (Host.Service<ITrafficRoads>() == this)
            Host.SetService<ITrafficRoads>(null);
    }

    /// <summary>Reserves memory while the loading screen is shown, because that takes milliseconds.</summary>
    internal static void ReserveMemory(RuntimeRoadManagerCustom manager) => manager.Reserve(MostPaths, MostEntities);

    public object CreateRoads(Func<TrafficStreets> streets)
    {
        var roads = new MapTileRoads();
        StartRoutine(Add(roads, streets));
        return roads;
    }

    IEnumerator Add(MapTileRoads roads, Func<TrafficStreets> read)
    {
        runningChanges++;
        var building = Workers.Run(() => Build(roads, read));
        while (!building.IsCompleted)
            yield return null;
        if (building.IsFaulted)
            Log.Error($"The streets of a tile could not be made into roads: {building.Exception.InnerException}");
        else if (!roads.IsUnwanted)
        {
            roads.IsHandedOver = true;
            manager.MillisecondsPerFrame = IsCovered ? double.PositiveInfinity : MillisecondsPerFrame;
            // Even if some pieces can't be added, the tile gets the others.
            yield return manager.AddSegmentsBatchedAsync(roads.Pieces, null, IsCovered ? PiecesPerCoveredFrame : PreparedAtOnce);
            if (!roads.IsUnwanted)
            {
                addedRoads.Add(roads);
                Get<SignalLights>()?.Add(roads);
                for (var marking = MarkSlowly(); marking.MoveNext();)
                    yield return null;
            }
        }
        runningChanges--;
    }

    static void Build(MapTileRoads roads, Func<TrafficStreets> read)
    {
        var streets = read();
        roads.Square = streets.Square;
        roads.Pieces = StreetRoads.Build(streets);
        roads.LitCrosses = StreetRoads.FindLitCrosses(roads.Pieces, streets.SignalJunctions);
    }

    /// <summary>Roads can be removed even while they are being built or added. Then the rest of them is never added.</summary>
    public void RemoveRoads(object roads)
    {
        var leaving = (MapTileRoads)roads;
        leaving.IsUnwanted = true;
        addedRoads.Remove(leaving);
        Get<SignalLights>()?.Remove(leaving);
        if (!leaving.IsHandedOver)
            return;
        runningChanges++;
        manager.RemoveSegmentsBatched(leaving.Pieces, () => StartRoutine(EndRemoval()), RemovedPerFrame);
    }

    IEnumerator EndRemoval()
    {
        for (var marking = MarkSlowly(); marking.MoveNext();)
            yield return null;
        runningChanges--;
    }

    /// <summary>Updates everything that also depends on neighbouring tiles.</summary>
    IEnumerator MarkSlowly()
    {
        MapTileRoads[] tiles = [.. addedRoads];
        var step = 0;
        IEnumerator[] works =
        [
            UnlitJunctions.MarkSlowly(tiles, manager),
            ClosedLanes.UpdateSlowly(tiles, manager),
        ];
        foreach (var work in works)
            while (work.MoveNext())
                if (!IsCovered || ++step % StepsPerCoveredFrame == 0)
                    yield return null;
    }
}

/// <summary>The roads that were built from the streets of one tile, or from all streets of a prepared route.</summary>
sealed class MapTileRoads
{
    public List<RuntimeSegmentCustom> Pieces = [];

    /// <summary>Null if no tile continues these streets, so that they really end where their lines end.</summary>
    public TileSquare? Square;

    /// <summary>The junctions with traffic lights, each with its piece of road.</summary>
    public List<(SignalJunction Cross, RuntimeSegmentCustom Road)> LitCrosses = [];
    public bool IsUnwanted, IsHandedOver;
}
