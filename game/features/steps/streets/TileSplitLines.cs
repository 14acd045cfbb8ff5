namespace Streethaul.Features;

/// <summary>Cuts each line where it crosses another one. The tile's neighbour snapshot must contain the slot.</summary>
public sealed class TileSplitLines(FeatureSlot consumedSlot, FeatureSlot producedSlot) : TileStep
{
    const float SamePlaceSquared = 1;

    readonly List<Line> producedLines = [];

    public override string StepTitle => "Split unprocessed lines";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        producedLines.Clear();
        var lines = tile.GetFeatures<Line>(consumedSlot) ?? [];
        CalculateIntersectionPoints(lines, tile);
        foreach (var line in lines)
            foreach (var piece in line.SplitLine(line.lineSplits))
                if (piece.distance > RoadConstants.minimumRequiredRoadDistance || IsLinkBetweenTiles(line))
                    producedLines.Add(piece);
    }

    /// <summary>
    /// True for a street that no other one crosses, and that the tile's border cuts. Even if only few metres of it lie in this tile, it is
    /// needed to connect the streets of other tiles. Other short pieces aren't needed, because the asphalt of a junction covers them.
    /// </summary>
    static bool IsLinkBetweenTiles(Line line) => line.lineSplits.Count == 2 && line.IsCutByTileBorder;

    public void CalculateIntersectionPoints(List<Line> lines, Tile tile)
    {
        var crossings = new List<Line.LineIntersection>();
        for (var i = 0; i < lines.Count; i++)
        {
            crossings.Clear();
            foreach (var neighbor in tile.GetFeatureNeighbors<Line>(consumedSlot, consumedSlot, i))
                lines[i].CalculateIntersections(neighbor, crossings);
            FillSplits(lines[i], crossings);
        }
    }

    /// <summary>
    /// Stores the crossings in their order along the line, with both ends of the line. Crossings within a metre of another one or of an end
    /// are left out.
    /// </summary>
    static void FillSplits(Line line, List<Line.LineIntersection> crossings)
    {
        var splits = new List<LineSplit>();
        foreach (var crossing in crossings)
        {
            var point = crossing.intersectionPoint;
            var segment = crossing.thisLineIntersectedSegmentIndex;
            if (!splits.Exists(s => s.intersectionPoint.IsCloseToSqrMagnitude(point, SamePlaceSquared)))
                splits.Add(new LineSplit(point, segment, System.Numerics.Vector3.DistanceSquared(line.edges[segment].start, point)));
        }
        splits.RemoveAll(s => s.intersectionPoint.IsCloseToSqrMagnitude(line.startPoint, SamePlaceSquared)
            || s.intersectionPoint.IsCloseToSqrMagnitude(line.endPoint, SamePlaceSquared));
        line.lineSplits.Clear();
        line.lineSplits.Add(new LineSplit(line.startPoint, 0, 0));
        line.lineSplits.AddRange(splits.OrderBy(static s => s.segmentIndex).ThenBy(static s => s.sqrMangitudeToSegmentStart));
        line.lineSplits.Add(new LineSplit(line.endPoint, line.edges.Length - 1, 0));
    }

    public override void FinalizeProcessing(Tile tile)
    {
        if (producedLines.Count > 0)
            tile.AddFinalFeatures(producedSlot, producedLines);
    }

    public override object Clone() => new TileSplitLines(consumedSlot, producedSlot);
}
