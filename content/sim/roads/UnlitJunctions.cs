using System.Collections;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Tells pedestrians at junctions without lights which paths of cars they cross. Otherwise they would walk onto the road without looking.
/// </summary>
static class UnlitJunctions
{
    const int PiecesPerFrame = 100;

    /// <summary>
    /// Checks all roads again, because a tile that is added or removed changes the lanes that lead to the junctions at its border.
    /// </summary>
    public static IEnumerator MarkSlowly(IReadOnlyList<MapTileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        var junctions = tiles.SelectMany(tile => tile.Pieces).Where(piece => piece is { LightCrossroad: true, TrafficLightEnabled: false });
        List<int> paths = [];
        foreach (var some in junctions.Chunk(PiecesPerFrame))
        {
            foreach (var junction in some)
                if (junction.TakenPaths is not null)
                    Mark(junction, paths, manager.Host.EntityWorld!.Entities);
            yield return null;
        }
    }

    static void Mark(RuntimeSegmentCustom junction, List<int> paths, EntityManager entities)
    {
        foreach (var arm in junction.Nodes)
        {
            paths.Clear();
            AddPathsOver(junction, arm, paths);
            if (arm.ConnectedExternalNode is { Owner: { TakenPaths: not null } street } end)
                AddPathsOver(street, end, paths);
            SetPaths(arm.CrosswalkNodeLeft, paths, entities);
            SetPaths(arm.CrosswalkNodeRight, paths, entities);
        }
    }

    /// <summary>Adds the paths that lead into or out of a piece at one of its ends, where pedestrians cross.</summary>
    static void AddPathsOver(RuntimeSegmentCustom piece, TrafficNodeData end, List<int> paths)
    {
        foreach (var path in piece.AllPaths)
            if (path.ConnectedNodeIndex == end.LocalNodeIndex || piece.HasLocalPathIndex(end, path.LocalPathIndex))
                paths.Add(piece.GetPathIndex(path));
    }

    static void SetPaths(PedestrianNodeData? kerb, List<int> paths, EntityManager entities)
    {
        if (kerb is null || !entities.Exists(kerb.Entity))
            return;
        if (!entities.Has<DynamicBuffer<NodeCrosswalkRelatedPathElement>>(kerb.Entity))
            entities.Add<DynamicBuffer<NodeCrosswalkRelatedPathElement>>(kerb.Entity);
        var known = entities.Buffer<NodeCrosswalkRelatedPathElement>(kerb.Entity);
        known.Clear();
        foreach (var path in paths)
            known.Add(new NodeCrosswalkRelatedPathElement(path));
    }
}
