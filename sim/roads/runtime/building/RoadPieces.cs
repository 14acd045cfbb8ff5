namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Cuts the lines at their knots into straight pieces that have no lanes yet.</summary>
sealed class RoadPieces(RawRoadBuild build, Knots knots)
{
    /// <summary>A piece with this many segments is always long enough for a road.</summary>
    const int MinSegmentsOfLongPiece = 3;
    readonly float shortest = build.Settings.LaneWidth * build.Settings.LaneCount * 2.1f + build.Settings.DividerWidth;

    public readonly List<RuntimeSegmentCustom> All = [];

    public void Cut(RoadLine line)
    {
        var points = line.Points;
        var start = 0;
        var wasMerged = false;
        while (FindEnd(points, start, wasMerged) is var end && end < points.Count)
        {
            var isLong = end - start >= MinSegmentsOfLongPiece;
            var isShort = !isLong && Vector3.DistanceSquared(points[start], points[end]) < shortest * shortest;
            wasMerged = isShort && !GoesOnAt(points[start]) && !GoesOnAt(points[end]);
            if (isLong)
                knots.At(points[start]).MayLoop = true;
            if (wasMerged)
                knots.At(points[start]).MergeWith(knots.At(points[end]));
            else
                Add(line, start, end);
            start = end;
            wasMerged &= !build.Settings.RunsOnBehindMergedCrossings;
        }
    }

    bool GoesOnAt(Vector3 end) => build.Settings.GoesOnAt is { } goesOn && goesOn(end) && !knots.IsMeeting(end);

    /// <summary>The next point at which the line is cut, or the number of points if there is none.</summary>
    int FindEnd(List<Vector3> points, int start, bool wasMerged)
    {
        for (var end = start + 1; end < points.Count; end++)
        {
            if (knots.IsMeeting(points[end]))
                return end;
            var endsAnywhere = wasMerged || end == points.Count - 1;
            if (endsAnywhere && knots.IsMeeting(points[start]))
                return end;
            wasMerged = false;
        }
        return points.Count;
    }

    void Add(RoadLine line, int start, int end)
    {
        var centreLine = build.CreateCentreLine(line.CentreLine.SpeedLimit);
        centreLine.Waypoints.AddRange(line.Points[start..(end + 1)]);
        var piece = build.CreateStraight(line, centreLine);
        build.AddResult(piece);
        knots.AddPiece(piece, line.Points[start]);
        knots.AddPiece(piece, line.Points[end]);
        All.Add(piece);
    }
}
