using System.Collections;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using PathData = Streethaul.Sim.Roads.Runtime.PathData;

namespace Streethaul.Content;

/// <summary>
/// Decides which lanes and turns of the map's streets are closed to cars, and notes why. Most are closed only if cars can drive round them.
/// So each closed lane leaves fewer routes for the reasons that are checked after it, and their order matters.
/// </summary>
static class ClosedLanes
{
    /// <summary>Length in metres of a lane in which a car can wait without reaching into the junction behind it.</summary>
    const float RoomToWait = 12;

    const string LeadsNowhere = "it leads nowhere";

    const int StreetsPerFrame = 300; // to mark all lanes would take too long for one frame
    const int JunctionsPerFrame = 100; // to check all turns would take too long

    // ---- before the roads are added to the running city ----

    public static void Close(IReadOnlyList<RuntimeSegmentCustom> roads)
    {
        var links = new LaneLinks(roads);
        var overlaps = new LaneOverlaps(roads);
        CloseAll(Hairpins.Find(roads), "cars would have to turn on the spot beside a junction");
        CloseAll(overlaps.FindCrowded(), "it lies on the asphalt of another street");
        CloseAll(overlaps.FindEndsOnOthers(), "it ends on a lane of another street");
        CloseAll(FindShort(roads, links), "cars that wait in it would block the junction behind it");

        void CloseAll(IEnumerable<(TrafficNodeData Start, PathData Path)> lanes, string reason)
        {
            foreach (var (start, path) in lanes)
                if (start.WhyClosed is null && links.IsUnnecessary(path))
                    start.WhyClosed = reason;
        }
    }

    /// <summary>Finds lanes between two junctions that are too short to wait in, beginning with the shortest.</summary>
    static IEnumerable<(TrafficNodeData Start, PathData Path)> FindShort(IReadOnlyList<RuntimeSegmentCustom> roads, LaneLinks links) =>
        from road in roads
        where road.StraightRoad
        let length = Vector3.Distance(road.Nodes[0].Position, road.Nodes[1].Position)
        where length < RoomToWait
        orderby length
        from start in road.Nodes
        from path in LaneLinks.PathsFrom(start)
        where links.JoinsJunctions(path)
        select (start, path);

    // ---- in the running city ----

    /// <summary>
    /// Checks all roads again, because a tile that is added or removed opens and closes streets in its neighbours. Closes streets that lead
    /// nowhere, where cars could neither turn round nor despawn unseen, and then the turns that are hard for some vehicles.
    /// </summary>
    public static void Update(IReadOnlyList<MapTileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        for (var updating = Update(tiles, new DeadEnds(tiles), manager); updating.MoveNext();)
        { }
    }

    /// <summary>Does the same over many frames. A worker task finds the dead ends.</summary>
    public static IEnumerator UpdateSlowly(IReadOnlyList<MapTileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        var finding = Workers.Run(() => new DeadEnds(tiles));
        while (!finding.IsCompleted)
            yield return null;
        for (var updating = Update(tiles, finding.Result, manager); updating.MoveNext();)
            yield return null;
    }

    static IEnumerator Update(IReadOnlyList<MapTileRoads> tiles, DeadEnds deadEnds, RuntimeRoadManagerCustom manager)
    {
        foreach (var some in deadEnds.Pieces.Chunk(StreetsPerFrame))
        {
            foreach (var (piece, square) in some)
                foreach (var end in piece.Nodes)
                    Mark(end, square, deadEnds, manager);
            yield return null;
        }
        foreach (var some in tiles.SelectMany(tile => tile.Pieces).Where(piece => piece.LightCrossroad).Chunk(JunctionsPerFrame))
        {
            foreach (var junction in some)
                if (junction.TakenPaths is not null)
                    foreach (var arm in junction.Nodes)
                        CloseHardTurns(junction, arm, manager);
            yield return null;
        }
    }

    static void Mark(TrafficNodeData end, TileSquare square, DeadEnds deadEnds, RuntimeRoadManagerCustom manager)
    {
        if (end.WhyClosed is null or LeadsNowhere)
            end.WhyClosed = deadEnds.Contains(end.Owner!) ? LeadsNowhere : null;
        Open(manager, end, external: false, end.WhyClosed is null);

        // An end without a neighbour is closed to cars that would leave there, even if the piece has other exits. It stays open only if it
        // lies at the border to a tile that isn't loaded.
        if (end.ConnectedExternalNode is null)
            Open(manager, end, external: true, deadEnds.LeadsIntoUnknown(end.Position, square));
    }

    /// <param name="external">True for the lanes that lead out of the piece, and false for those that lead into it.</param>
    static void Open(RuntimeRoadManagerCustom manager, TrafficNodeData node, bool external, bool isOpen)
    {
        var entities = manager.Host.EntityWorld!.Entities;
        for (var i = 0; i < node.GetLaneCount(external); i++)
        {
            var lane = manager.GetTrafficNode(node, i, external);
            if (entities.Exists(lane))
                entities.Write<TrafficNodeSettingsComponent>(lane).Open(isOpen, node.Weight);
        }
    }

    static void CloseHardTurns(RuntimeSegmentCustom junction, TrafficNodeData arm, RuntimeRoadManagerCustom manager)
    {
        var entities = manager.Host.EntityWorld!.Entities;
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        PathData[] turns = [.. LaneLinks.PathsFrom(arm)];
        var easiest = HardTurns.FindEasiest(turns.Where(LeadsOn));
        foreach (var turn in turns)
            graph.SetGroup(junction.GetPathIndex(turn), turn.TrafficGroup & ~HardTurns.GroupsThatAvoid(turn, easiest));

        bool LeadsOn(PathData turn)
        {
            var lane = manager.GetTrafficNode(junction.Nodes[turn.ConnectedNodeIndex], turn.ConnectedLaneIndex, external: true);
            return entities.TryRead(lane, out TrafficNodeSettingsComponent settings) && !settings.IsClosed;
        }
    }
}
