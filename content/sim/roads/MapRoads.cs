using System.Collections;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Builds the traffic's roads on the streets of the map's tiles. A worker reads and builds
/// them; they come into the running city, and leave it, a few pieces a frame.
/// </summary>
public sealed class MapRoads : SceneComponent, ITrafficRoads
{
    /// <summary>Keeps roads that come or go below a millisecond of a frame, and has a tile complete after two seconds.</summary>
    internal const int PiecesPerFrame = 16;

    /// <summary>As many as a slow frame can take: nobody sees it.</summary>
    const int PiecesPerCoveredFrame = 128, StepsPerCoveredFrame = 8;

    /// <summary>Four of the densest tiles have as many paths, and entities with all cars and people.</summary>
    const int MostPaths = 1 << 15, MostEntities = 1 << 17;

    readonly List<TileRoads> standing = [];
    RuntimeRoadManagerCustom manager = null!;
    int changes;

    /// <summary>The loading screen hides the city until its first roads are there.</summary>
    public bool IsCovered { get; set; } = true;

    public bool IsReady => manager.Init;
    public bool InProgress => changes > 0 || manager.InProgress;

    /// <summary>The roads of all that was added and is complete.</summary>
    internal IReadOnlyList<TileRoads> Standing => standing;

    protected override void Wake()
    {
        manager = Object.GetOrAdd<RuntimeRoadManagerCustom>();
        manager.OnInitialized += () => MakeRoom(manager);
        Host.SetService<ITrafficRoads>(this);
    }

    protected override void Removed()
    {
        if (Host.Service<ITrafficRoads>() == this)
            Host.SetService<ITrafficRoads>(null);
    }

    /// <summary>The game is still covered: later it would take milliseconds.</summary>
    internal static void MakeRoom(RuntimeRoadManagerCustom manager) => manager.Reserve(MostPaths, MostEntities);

    public object CreateRoads(Func<TrafficStreets> streets)
    {
        var roads = new TileRoads();
        StartRoutine(Add(roads, streets));
        return roads;
    }

    IEnumerator Add(TileRoads roads, Func<TrafficStreets> read)
    {
        changes++;
        var building = Workers.Run(() => Build(roads, read));
        while (!building.IsCompleted)
            yield return null;
        if (building.IsFaulted)
            Log.Error($"The streets of a tile could not be made into roads: {building.Exception.InnerException}");
        else if (!roads.IsUnwanted)
        {
            roads.IsHandedOver = true;
            var isAdded = false;
            manager.AddSegmentsBatched(roads.Pieces, _ => isAdded = true, IsCovered ? PiecesPerCoveredFrame : PiecesPerFrame);
            while (!isAdded)
                yield return null;
            if (!roads.IsUnwanted)
            {
                standing.Add(roads);
                Get<SignalLights>()?.Add(roads);
                for (var marking = MarkSlowly(); marking.MoveNext();)
                    yield return null;
            }
        }
        changes--;
    }

    static void Build(TileRoads roads, Func<TrafficStreets> read)
    {
        var streets = read();
        roads.Square = streets.Square;
        roads.Pieces = StreetRoads.Build(streets);
        roads.LitCrosses = StreetRoads.FindLitCrosses(roads.Pieces, streets.SignalCrosses);
    }

    /// <summary>Also while they are being built or added: then the rest of them never comes.</summary>
    public void RemoveRoads(object roads)
    {
        var leaving = (TileRoads)roads;
        leaving.IsUnwanted = true;
        standing.Remove(leaving);
        Get<SignalLights>()?.Remove(leaving);
        if (!leaving.IsHandedOver)
            return;
        changes++;
        manager.RemoveSegmentsBatched(leaving.Pieces, () => StartRoutine(EndRemoval()), PiecesPerFrame);
    }

    IEnumerator EndRemoval()
    {
        for (var marking = MarkSlowly(); marking.MoveNext();)
            yield return null;
        changes--;
    }

    /// <summary>What depends on neighbouring tiles too.</summary>
    IEnumerator MarkSlowly()
    {
        TileRoads[] tiles = [.. standing];
        var step = 0;
        foreach (var work in (IEnumerator[])
            [UnlitCrossings.MarkSlowly(tiles, manager), BlindStreets.MarkSlowly(tiles, manager), LongVehicles.GuideSlowly(tiles, manager)])
            while (work.MoveNext())
                if (!IsCovered || ++step % StepsPerCoveredFrame == 0)
                    yield return null;
    }
}

/// <summary>The roads that were made of one tile's streets, or of all streets of a prepared route.</summary>
sealed class TileRoads
{
    public List<RuntimeSegmentCustom> Pieces = [];

    /// <summary>None where streets end for good at the end of their lines.</summary>
    public TileSquare? Square;

    /// <summary>With the pieces that lie there.</summary>
    public List<(SignalCross Cross, RuntimeSegmentCustom Road)> LitCrosses = [];
    public bool IsUnwanted, IsHandedOver;
}
