using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A row of equal pieces along a line, such as barriers or lane marks. Barriers and pavements also have an end piece at both ends.
/// </summary>
public sealed class SidePieces
{
    public readonly List<Vector3> Positions = [], Directions = [];

    /// <summary>The index of each piece's edge.</summary>
    public readonly List<int> ToEdge = [];

    /// <summary>The end pieces; null for lane marks and empty rows.</summary>
    public (Vector3 Position, Vector3 Direction)? Start { get; private set; }
    public (Vector3 Position, Vector3 Direction)? End { get; private set; }

    /// <summary>Places as many whole pieces on each edge as fit, centred on the edge.</summary>
    /// <param name="offset">Distance to the right of the edge in metres; negative is to the left.</param>
    internal static SidePieces Along(IReadOnlyList<Edge> edges, int firstEdge, int edgeCount, float length, float offset, bool facesBack)
    {
        var row = new SidePieces();
        for (var i = firstEdge; i < firstEdge + edgeCount; i++)
        {
            var edge = edges[i];
            var first = length / 2 + edge.magnitude % length / 2;
            for (var piece = 0; piece < (int)(edge.magnitude / length); piece++)
                row.Add(edge, i, first + length * piece, offset, facesBack);
        }
        return row;
    }

    /// <summary>Places lane marks on the centre line.</summary>
    internal static SidePieces LaneMarks(Line line)
    {
        const float length = MotorwayConstants.motorwayLaneSeparatorLength;
        return Along(line.edges, 0, line.distance > 2 * length ? line.edges.Length : 0, length, 0, facesBack: false);
    }

    /// <summary>
    /// Places pavement along the long edges of a street's side, except on the first and the last edge, where other streets join.
    /// </summary>
    internal static SidePieces Pavement(List<Edge> side, bool facesBack)
    {
        const float length = RoadConstants.roadPavementLength, freeStart = 3, capLength = 1;
        var row = new SidePieces();
        for (var i = 1; i < side.Count - 1; i++)
        {
            if (side[i].magnitude < RoadConstants.edgeMinimumRequiredDistanceForPavements)
                continue;
            for (var piece = 0; piece < (int)(side[i].magnitude / length) - 1; piece++)
                row.Add(side[i], i, freeStart + length * (piece + 0.5f), 0, facesBack);
        }
        return row.WithEndPieces((length + capLength) / 2);
    }

    void Add(in Edge edge, int index, float along, float offset, bool facesBack)
    {
        Positions.Add(edge.GetPointOnEdge(along) + edge.directionRight * offset);
        Directions.Add(facesBack ? -edge.directionNormalized : edge.directionNormalized);
        ToEdge.Add(index);
    }

    /// <param name="distance">Distance from the middle of the first or last piece to the middle of the end piece.</param>
    internal SidePieces WithEndPieces(float distance)
    {
        if (Positions.Count == 0)
            return this;
        Start = (Positions[0] - Directions[0] * distance, -Directions[0]);
        End = (Positions[^1] + Directions[^1] * distance, Directions[^1]);
        return this;
    }
}
