using System.Numerics;

namespace Streethaul.Features;

/// <summary>Pieces of equal length in a row along a line, with the edge that each belongs to, and a cap at both ends.</summary>
public sealed class SidePieces
{
    public readonly List<Vector3> Positions = [], Directions = [];
    public readonly List<int> ToEdge = [];

    /// <summary>None for an empty row.</summary>
    public (Vector3 Position, Vector3 Direction)? Start { get; private set; }
    public (Vector3 Position, Vector3 Direction)? End { get; private set; }

    /// <summary>As many whole pieces as each edge has room for, in its middle.</summary>
    /// <param name="offset">Metres to the edge's right; negative is to its left.</param>
    internal static SidePieces Along(IReadOnlyList<Edge> edges, int firstEdge, int edgeCount, float length, float offset, bool facesBack)
    {
        var row = new SidePieces();
        for (var i = firstEdge; i < firstEdge + edgeCount; i++)
        {
            var edge = edges[i];
            var first = length / 2 + edge.magnitude % length / 2;
            for (var piece = 0; piece < (int)(edge.magnitude / length); piece++)
            {
                row.Positions.Add(edge.GetPointOnEdge(first + length * piece) + edge.directionRight * offset);
                row.Directions.Add(facesBack ? -edge.directionNormalized : edge.directionNormalized);
                row.ToEdge.Add(i);
            }
        }
        return row;
    }

    /// <param name="distance">From the middle of the outer pieces to the middle of the caps.</param>
    internal SidePieces WithCaps(float distance)
    {
        if (Positions.Count == 0) return this;
        Start = (Positions[0] - Directions[0] * distance, -Directions[0]);
        End = (Positions[^1] + Directions[^1] * distance, Directions[^1]);
        return this;
    }
}
