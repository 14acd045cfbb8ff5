/*
 * Groups line ends that meet into clusters, turns each cluster of two to four ends into an
 * EasyJunction, and bends the splines of its lines towards it. ProcessTile runs this in a fixed
 * order: find the junctions, align the splines, then compute waypoints from the bent splines.
 * Junctions refer to lines by their index in finalizedLines, so that list must keep its order
 * until the last Align. FinalizeProcessing then hands the junctions to the tile.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Creates a junction wherever ends of lines meet, bends the lines towards it, and computes the lines' waypoints. The tile's neighbour
/// snapshot must contain the slot. The slot's lines are changed, so no other step of the same group may read them.
/// </summary>
public sealed class TileJunctions(FeatureSlot consumedSlot) : TileStep
{
    readonly List<EasyJunction> junctions = [];
    List<Line> finalizedLines = [];
    /// <summary>
    /// Not reset by ProcessTile, so numbers continue from tile to tile on one instance, while a
    /// clone starts at 0 again.
    /// </summary>
    int junctionID;

    public override string StepTitle => "Junctions step (v2, reference-based)";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        junctions.Clear();
        finalizedLines = tile.GetFeatures<Line>(consumedSlot) ?? [];
        FindJunctions(tile);
        foreach (var junction in junctions)
            Align(junction);
        // Waits until all junctions are aligned, because a line can have a junction at both ends
        // and each one changes its spline.
        foreach (var line in finalizedLines)
            if (!line.removeFlag)
                line.CalculateRoadWaypointPoints();
    }

    // ---- finding ----

    void FindJunctions(Tile tile)
    {
        var clusters = new LineEndClusters();
        for (var i = 0; i < finalizedLines.Count; i++)
            foreach (var neighbor in tile.GetFeatureNeighbors<Line>(consumedSlot, consumedSlot, i))
                clusters.Join(finalizedLines[i], neighbor);
        // Short lines are handled after all joins, the shortest first. OrderBy sorts them
        // completely before the first Collapse.
        foreach (var line in finalizedLines
            .Where(static l => l.distance <= RoadConstants.roadLengthJunctionThreshold)
            .OrderBy(static l => l.distance))
            clusters.Collapse(line);

        // Clusters hold Line objects but junctions need indexes. A line of a kept cluster that is
        // missing here would make MakeJunction throw.
        var indexOf = new Dictionary<Line, int>(finalizedLines.Count);
        for (var i = 0; i < finalizedLines.Count; i++)
            indexOf[finalizedLines[i]] = i;
        // A lone end or a meeting of five or more gets no junction, so Align bends nothing there.
        foreach (var cluster in clusters.All)
            if (cluster.Members.Count is >= 2 and <= 4)
                junctions.Add(MakeJunction(cluster, indexOf));
    }

    EasyJunction MakeJunction(LineEndCluster cluster, Dictionary<Line, int> indexOf)
    {
        var first = cluster.Members[0];
        var second = cluster.Members[1];
        var junction = new EasyJunction(junctionID++, cluster.Position, indexOf[first.Line], first.Connection, first.Direction,
            indexOf[second.Line], second.Connection, second.Direction);
        // The constructor takes two ends, so a cluster of four calls IncludeRoad twice.
        foreach (var end in cluster.Members.Skip(2))
            junction.IncludeRoad(indexOf[end.Line], end.Connection, end.Direction);
        return junction;
    }

    // ---- aligning ----

    void Align(EasyJunction junction)
    {
        junction.ForceAlignment();
        if (junction.junctionType is not (JunctionType.Simple or JunctionType.T_Junction or JunctionType.CrossJunction))
            return;
        // In a simple junction both lines aim at the shared centre; in the other types each line
        // has its own alignment point.
        var isSimple = junction.junctionType == JunctionType.Simple;
        AlignSpline(junction.GetTipIndex(), junction.GetTipDirection(), isSimple ? junction.featureCenter : junction.GetTipAlignmentPoint(),
            junction.GetTipConnection());
        AlignSpline(
            junction.GetBottomIndex(),
            junction.GetBottomDirection(),
            isSimple ? junction.featureCenter : junction.GetBottomAlignmentPoint(),
            junction.GetBottomConnection());
        if (isSimple)
            return;
        AlignSpline(junction.GetLeftIndex(), junction.GetLeftDirection(), junction.GetLeftAlignmentPoint(), junction.GetLeftConnection());
        // A T junction ends with the left road; only a crossing has a fourth one.
        if (junction.IsXJunction)
            AlignSpline(
                junction.GetRightIndex(),
                junction.GetRightDirection(),
                junction.GetRightAlignmentPoint(),
                junction.GetRightConnection());
    }

    void AlignSpline(int line, Vector3 direction, Vector3 alignmentPoint, RoadJunctionConnection connection) =>
        SplineAlignment.Align(finalizedLines[line].splinePoints, direction, alignmentPoint, connection);

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(EasyJunction.Slot, junctions);

    public override object Clone() => new TileJunctions(consumedSlot);
}
