using System.Numerics;

namespace Streethaul.Splines;

/// <summary>The data of an original mesh, from which the bent meshes are computed. It is shared, so it must not be changed.</summary>
sealed class OriginData(Mesh? mesh)
{
    float[]? heights;

    public readonly Vector3[] Vertices = mesh?.Positions ?? [];
    public readonly Vector3[] Normals = mesh?.Normals ?? [];
    public readonly Vector4[] Tangents = mesh?.Tangents ?? [];

    /// <summary>The height of each vertex above the lowest one. It is kept when a mesh is projected onto a surface.</summary>
    public float[] Heights => heights ??= HeightsAboveLowest();

    float[] HeightsAboveLowest()
    {
        var lowest = float.MaxValue;
        foreach (var vertex in Vertices)
            lowest = Math.Min(lowest, vertex.Y);
        return Array.ConvertAll(Vertices, v => v.Y - lowest);
    }
}

/// <summary>An original mesh that was subdivided, so that it can follow a curve smoothly.</summary>
/// <param name="MostDivisions"> How many passes were made, if the next one would have made too many vertices. Otherwise -1. </param>
sealed record DividedMesh(Mesh Mesh, float LongestEdge, int MostDivisions);
