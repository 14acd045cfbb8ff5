using System.Numerics;

namespace Streethaul.Features;

/// <summary>One end of a line.</summary>
readonly record struct LineEnd(Line Line, RoadJunctionConnection Connection)
{
    /// <summary>The direction from this end into the line.</summary>
    public Vector3 Direction => Connection == RoadJunctionConnection.End ? Line.lineEndDirection : Line.lineStartDirection;
}

/// <summary>Ends of lines that meet at one position.</summary>
sealed class LineEndCluster(LineEnd first, Vector3 position)
{
    public readonly List<LineEnd> Members = [first];

    /// <summary>The common position of the ends, at ground level.</summary>
    public Vector3 Position = position.OnGround();
}

/// <summary>Groups the ends of a tile's lines by the positions at which they meet.</summary>
sealed class LineEndClusters
{
    const float TouchSquared = 1;
    const int MostRoads = 4;

    readonly Dictionary<LineEnd, LineEndCluster> clusterOf = [];
    readonly List<LineEndCluster> clusters = [];

    /// <summary>The clusters in the order in which they were created. A cluster that was merged into another one has no members.</summary>
    public IReadOnlyList<LineEndCluster> All => clusters;

    public void Join(Line line, Line neighbor)
    {
        var (touch, point, own, others) = line.DoLineEndsTouch(neighbor, TouchSquared);
        if (touch)
            Union(GetOrCreate(new LineEnd(line, own), point), GetOrCreate(new LineEnd(neighbor, others), point));
    }

    LineEndCluster GetOrCreate(LineEnd end, Vector3 touchPoint)
    {
        if (clusterOf.TryGetValue(end, out var cluster))
            return cluster;
        clusterOf[end] = cluster = new LineEndCluster(end, touchPoint);
        clusters.Add(cluster);
        return cluster;
    }

    void Union(LineEndCluster a, LineEndCluster b)
    {
        if (a == b)
            return;
        a.Position = (a.Position + b.Position) * 0.5f;
        foreach (var end in b.Members)
            clusterOf[end] = a;
        a.Members.AddRange(b.Members);
        b.Members.Clear();
    }

    /// <summary>
    /// Removes a short line, and merges the junctions at its ends. If the merged junction would have too many roads, the two are moved
    /// apart instead. A line with a junction at only one end isn't changed. One without junctions is removed, unless the tile's border cuts
    /// it.
    /// </summary>
    public void Collapse(Line line)
    {
        var startEnd = new LineEnd(line, RoadJunctionConnection.Start);
        var endEnd = new LineEnd(line, RoadJunctionConnection.End);
        var start = clusterOf.GetValueOrDefault(startEnd);
        var end = clusterOf.GetValueOrDefault(endEnd);
        if (start is null && line.IsCutByTileBorder)
            return;
        if (start != end)
        {
            if (start is null || end is null)
                return;
            if (start.Members.Count + end.Members.Count - 2 > MostRoads)
            {
                MoveApart(line, start, end);
                return;
            }
        }
        start?.Members.Remove(startEnd);
        end?.Members.Remove(endEnd);
        if (start is not null)
            Union(start, end!);
        line.removeFlag = true;
    }

    static void MoveApart(Line line, LineEndCluster start, LineEndCluster end)
    {
        var offset = line.endPoint - line.startPoint;
        var length = offset.Length();
        if (length == 0)
            return;
        var move = offset.OnGround() / length * ((RoadConstants.roadLengthJunctionThreshold - length) * 0.5f);
        start.Position -= move;
        end.Position += move;
    }
}
