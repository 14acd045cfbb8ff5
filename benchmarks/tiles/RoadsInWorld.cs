using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tiles;
using RoadsOfTile = Streethaul.Content.MapTileRoads;

namespace Streethaul.Bench;

/// <summary>Adds the roads of neighbouring tiles to a running world, as in a drive, and removes them again.</summary>
sealed class RoadsInWorld
{
    /// <summary>Number of tiles on each side of the middle one.</summary>
    const int Reach = 2;

    /// <summary>How often four tiles are added and removed.</summary>
    const int Rounds = 20;

    const int Trials = 5;

    /// <summary>Metres. A road that ends this close to a border has to lead across it.</summary>
    const float AtBorder = 0.5f;

    public RoadSurvey.Share LinkedBorderEnds;

    /// <summary>
    /// Ends of streets that cars can reach but not leave. Streets that would continue in a tile that isn't loaded don't count.
    /// </summary>
    public int Traps;
    public int Errors;

    /// <summary>
    /// Records, entities and links that exist after many rounds but not after the first, and everything that is left of removed roads.
    /// </summary>
    public int Leftovers;

    // Milliseconds of the main thread for each frame in which roads are added or removed for the first time.
    public readonly List<double> Adding = [];
    public readonly List<double> Removing = [];

    /// <summary>Milliseconds for each step that closes those streets of four tiles that lead nowhere.</summary>
    public readonly List<double> Marking = [];

    public void Inspect(CityTile middle)
    {
        var tiles = Build(middle);
        InspectBorders(tiles);
        InspectBorders([.. Enumerable.Reverse(tiles)]);
        List<RoadsOfTile> four = [.. tiles.OrderBy(tile => tile.Square!.Value.Center.Length()).Take(4)];
        TakeTimes(four);
        AddAndRemove(four);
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
        ClosedLanes.Update(tiles, world.Manager);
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

    /// <summary>All lanes that cars can reach from where they spawn.</summary>
    static HashSet<Entity> FindOpenLanes(EntityManager entities)
    {
        var next = new Stack<Entity>(entities.Query().Present<TrafficNodeSettingsComponent>().ToArray()
            .Where(lane => entities.Read<TrafficNodeSettingsComponent>(lane).IsAvailableForSpawn));
        HashSet<Entity> open = [];
        while (next.TryPop(out var lane))
            foreach (var link in entities.Read<DynamicBuffer<PathConnectionElement>>(lane).AsSpan())
                if (entities.Read<TrafficNodeSettingsComponent>(link.ConnectedNodeEntity).Weight > 0 && open.Add(link.ConnectedNodeEntity))
                    next.Push(link.ConnectedNodeEntity);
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
        for (var (marking, isGoingOn) = (ClosedLanes.UpdateSlowly(tiles, manager), true); isGoingOn;)
        {
            var start = ThreadClock.Milliseconds;
            isGoingOn = marking.MoveNext();
            times.Add(ThreadClock.Milliseconds - start);
            Thread.Yield();
        }
        return times;
    }

    /// <summary>
    /// The shortest time of each frame over all trials, since a shared machine delays a few frames of every trial. Frames are counted from
    /// the end, because at the beginning some trials wait longer for the worker task.
    /// </summary>
    static IEnumerable<double> LeastOf(List<List<double>> trials) =>
        Enumerable.Range(1, trials.Min(times => times.Count)).Select(frame => trials.Min(times => times[^frame]));

    void AddAndRemove(List<RoadsOfTile> tiles)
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
