using System.Collections;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>Tells people from where cars come at junctions without lights. Otherwise they would step out without looking.</summary>
static class UnlitCrossings
{
    const int PiecesPerFrame = 100;

    /// <summary>
    /// Looks at all roads anew: a tile that comes or goes brings or takes the lanes on which cars reach the junctions at its border.
    /// </summary>
    public static IEnumerator MarkSlowly(IReadOnlyList<TileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        var junctions = tiles.SelectMany(tile => tile.Pieces).Where(piece => piece is { LightCrossroad: true, TrafficLightEnabled: false });
        foreach (var some in junctions.Chunk(PiecesPerFrame))
        {
            foreach (var junction in some)
                if (junction.TakenPaths is not null)
                    Mark(junction, manager.Host.EntityWorld!.Entities);
            yield return null;
        }
    }

    static void Mark(RuntimeSegmentCustom junction, EntityManager entities)
    {
        foreach (var arm in junction.Nodes)
        {
            List<int> paths = [.. PathsOver(junction, arm)];
            if (arm.ConnectedExternalNode is { Owner: { TakenPaths: not null } street } end)
                paths.AddRange(PathsOver(street, end));
            Tell(arm.CrosswalkNodeLeft, paths, entities);
            Tell(arm.CrosswalkNodeRight, paths, entities);
        }
    }

    /// <summary>Those that lead into a piece or out of it at one of its ends, where people cross.</summary>
    static IEnumerable<int> PathsOver(RuntimeSegmentCustom piece, TrafficNodeData end) =>
        from path in piece.AllPaths
        where path.ConnectedNodeIndex == end.LocalNodeIndex || piece.HasLocalPathIndex(end, path.LocalPathIndex)
        select piece.GetPathIndex(path);

    static void Tell(PedestrianNodeData? kerb, List<int> paths, EntityManager entities)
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
