using System.Numerics;

namespace Streethaul.Splines;

/// <summary>The unbent mesh as every bend starts from it; shared, so read only.</summary>
sealed class OriginData(Mesh? mesh)
{
    float[]? heights;

    public readonly Vector3[] Vertices = mesh?.Positions ?? [];
    public readonly Vector3[] Normals = mesh?.Normals ?? [];
    public readonly Vector4[] Tangents = mesh?.Tangents ?? [];

    /// <summary>Of every vertex above the lowest; projection onto a surface puts them back on top of it.</summary>
    public float[] Heights => heights ??= HeightsAboveLowest();

    float[] HeightsAboveLowest()
    {
        var lowest = float.MaxValue;
        foreach (var vertex in Vertices)
            lowest = Math.Min(lowest, vertex.Y);
        return Array.ConvertAll(Vertices, v => v.Y - lowest);
    }
}

/// <summary>An unbent mesh that was divided so that it follows a curve smoothly.</summary>
/// <param name="MostDivisions">-1, or how often it could be divided before it had too many vertices.</param>
sealed record DividedMesh(Mesh Mesh, float LongestEdge, int MostDivisions);
