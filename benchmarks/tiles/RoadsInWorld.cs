using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tests.Tiles;
using Streethaul.Tiles;
using RoadsOfTile = Streethaul.Content.TileRoads;

namespace Streethaul.Bench;

/// <summary>Puts the roads of neighbouring tiles into a running world, as a drive does, and takes them out again.</summary>
sealed class RoadsInWorld
{
    /// <summary>Tiles in each direction from the one in the middle.</summary>
    const int Reach = 2;

    /// <summary>Four tiles come and go so often.</summary>
    const int Rounds = 20;

    const int Trials = 5;

    /// <summary>An end of a road this near to a border leads across it, in metres.</summary>
    const float AtBorder = 0.5f;

    public RoadSurvey.Share LinkedBorderEnds;

    /// <summary>Ends of streets that cars can get to, though there are roads on both sides.</summary>
    public int Traps;
    public int Errors;

    /// <summary>
    /// Records, entities and links that are there after many times, but not after the first; and all that is left by roads that are gone.
    /// </summary>
    public int Leftovers;

    /// <summary>Milliseconds of the main thread for each frame in which roads come or go for the first time.</summary>
    public readonly List<double> Adding = [], Removing = [];

    /// <summary>The same of each step in which the streets of four tiles that lead nowhere are closed.</summary>
    public readonly List<double> Marking = [];

    public void Inspect(CityTile middle)
    {
        var tiles = Build(middle);
        InspectBorders(tiles);
        InspectBorders([.. Enumerable.Reverse(tiles)]);
        List<RoadsOfTile> four = [.. tiles.OrderBy(tile => tile.Square!.Value.Center.Length()).Take(4)];
        TakeTimes(four);
        ComeAndGo(four);
    }

    static List<RoadsOfTile> Build(CityTile middle)
    {
        using var host = new Host();
        TileData.SetReferencePoint(SceneOrigin.TileCenter(middle.Column, middle.Row), "");
        List<RoadsOfTile> tiles = [];
        foreach (var tile in CityTile.All)
        {
            if (Math.Max(Math.Abs(tile.Column - middle.Column), Math.Abs(tile.Row - middle.Row)) > Reach)
                continue;
            using var building = new TileAtOnce(tile.Column, tile.Row, tile.Packed, CityRecords.Tiles);
            var streets = StreetsOfTile.Of(building.Build());
            if (streets.Square is not null)
                tiles.Add(new() { Square = streets.Square, Pieces = StreetRoads.Build(streets) });
        }
        return tiles;
    }

    void InspectBorders(List<RoadsOfTile> tiles)
    {
        using var world = new RoadsWorld();
        foreach (var tile in tiles)
            world.Add(tile.Pieces);
        DeadEndStreets.Mark(tiles, world.Manager);
        var open = FindOpenLanes(world.Entities);
        foreach (var tile in tiles)
            foreach (var end in tile.Pieces.SelectMany(piece => piece.Nodes))
            {
                var isAtBorder = IsAtBorder(end.Position, tile.Square!.Value, out var neighbour);
                if (isAtBorder && !tiles.Exists(other => Vector3.Distance(other.Square!.Value.Center, neighbour) < AtBorder))
                    continue;
                if (isAtBorder)
                    LinkedBorderEnds.Count(end.ConnectedExternalNode is not null);
                if (end.ConnectedExternalNode is null && open.Contains(world.Manager.GetTrafficNode(end, 0, external: true)))
                    Traps++;
            }
        foreach (var tile in tiles)
            world.Remove(tile.Pieces);
        Errors += world.Errors;
    }

    static bool IsAtBorder(Vector3 end, TileSquare tile, out Vector3 neighbour)
    {
        var fromMiddle = end - tile.Center;
        var across = MathF.Abs(fromMiddle.X) > MathF.Abs(fromMiddle.Z)
            ? new Vector3(MathF.Sign(fromMiddle.X), 0, 0)
            : new Vector3(0, 0, MathF.Sign(fromMiddle.Z));
        neighbour = tile.Center + across * tile.HalfSize * 2;
        return Vector3.Dot(fromMiddle, across) >= tile.HalfSize - AtBorder;
    }

    /// <summary>All lanes that cars get to from where they appear.</summary>
    static HashSet<Entity> FindOpenLanes(EntityManager entities)
    {
        var next = new Stack<Entity>(entities.Query().Present<TrafficNodeSettingsComponent>().ToArray()
            .Where(lane => entities.Read<TrafficNodeSettingsComponent>(lane).IsAvailableForSpawn));
        HashSet<Entity> open = [];
        while (next.TryPop(out var lane))
            foreach (var way in entities.Read<DynamicBuffer<PathConnectionElement>>(lane).AsSpan())
                if (entities.Read<TrafficNodeSettingsComponent>(way.ConnectedNodeEntity).Weight > 0 && open.Add(way.ConnectedNodeEntity))
                    next.Push(way.ConnectedNodeEntity);
        return open;
    }

    void TakeTimes(List<RoadsOfTile> tiles)
    {
        List<List<double>> adding = [], removing = [], marking = [];
        for (var i = 0; i < Trials; i++)
        {
            using var world = new RoadsWorld();
            adding.Add([.. tiles.SelectMany(tile => world.Add(tile.Pieces))]);
            marking.Add(Mark(tiles, world.Manager));
            removing.Add([.. tiles.SelectMany(tile => world.Remove(tile.Pieces))]);
        }
        Adding.AddRange(LeastOf(adding));
        Marking.AddRange(LeastOf(marking));
        Removing.AddRange(LeastOf(removing));
    }

    static List<double> Mark(List<RoadsOfTile> tiles, RuntimeRoadManagerCustom manager)
    {
        List<double> times = [];
        for (var (marking, isGoingOn) = (DeadEndStreets.MarkSlowly(tiles, manager), true); isGoingOn;)
        {
            var start = ThreadClock.Milliseconds;
            isGoingOn = marking.MoveNext();
            times.Add(ThreadClock.Milliseconds - start);
            Thread.Yield();
        }
        return times;
    }

    /// <summary>
    /// Of each frame. A shared machine holds up some frame each time, but hardly the same one every time. Counts from the end: at the
    /// beginning some may wait longer for a worker.
    /// </summary>
    static IEnumerable<double> LeastOf(List<List<double>> trials) =>
        Enumerable.Range(1, trials.Min(times => times.Count)).Select(frame => trials.Min(times => times[^frame]));

    void ComeAndGo(List<RoadsOfTile> tiles)
    {
        using var world = new RoadsWorld();
        AddAll();
        var first = world.Size;
        for (var round = 1; round < Rounds; round++)
        {
            foreach (var tile in tiles)
                world.Remove(tile.Pieces);
            AddAll();
        }
        var last = world.Size;
        Leftovers += Math.Abs(last.Paths - first.Paths)
            + Math.Abs(last.Joints - first.Joints)
            + Math.Abs(last.Entities - first.Entities)
            + Math.Abs(last.Links - first.Links);
        Leftovers += world.DeadLinks;
        foreach (var tile in tiles)
            world.Remove(tile.Pieces);
        Leftovers += world.RoadEntities;
        Errors += world.Errors;

        void AddAll()
        {
            foreach (var tile in tiles)
                world.Add(tile.Pieces);
        }
    }
}
