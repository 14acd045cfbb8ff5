using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Builds the arrays of a building's mesh. Walls are added as pairs of vertices, one above the other, and as faces between two pairs.
/// </summary>
sealed class WallBuilder(int vertexCount, int indexCount, float bottom, float height)
{
    /// <summary>
    /// Positions on a wall are divided by this, because the second texture coordinates must lie between 0 and 1. In metres.
    /// </summary>
    const float LongestWall = 256;

    readonly Vector3[] vertices = new Vector3[vertexCount], normals = new Vector3[vertexCount];
    readonly Vector4[] tangents = new Vector4[vertexCount];
    readonly Vector2[] uvs = new Vector2[vertexCount], wallPlaces = new Vector2[vertexCount];
    readonly int[] triangles = new int[indexCount];
    int vertex, index;

    public void AddRoof(Vector2[] points, int[] roof)
    {
        foreach (var p in points)
            Add(new Vector3(p.X, bottom + height, p.Y), Vector3.UnitY, new Vector4(0, 0, 1, 0), p);
        roof.CopyTo(triangles, 0);
        index = roof.Length;
    }

    /// <summary>Adds the lower vertex, then the upper one. The wall faces to the left of its direction.</summary>
    /// <param name="positionOnWall">Distance from the wall's start, and the wall's length, in metres.</param>
    public void AddPair(Vector2 point, Vector2 direction, float walked, Vector2 positionOnWall)
    {
        wallPlaces[vertex] = wallPlaces[vertex + 1] = positionOnWall / LongestWall;
        var normal = new Vector3(-direction.Y, 0, direction.X);
        var tangent = new Vector4(direction.X, 0, direction.Y, -1);
        Add(new Vector3(point.X, bottom, point.Y), normal, tangent, new Vector2(walked, height));
        Add(new Vector3(point.X, bottom + height, point.Y), normal, tangent, new Vector2(walked, 0));
    }

    void Add(Vector3 position, Vector3 normal, Vector4 tangent, Vector2 uv)
    {
        vertices[vertex] = position;
        normals[vertex] = normal;
        tangents[vertex] = tangent;
        uvs[vertex] = uv;
        vertex++;
    }

    /// <summary>Adds the face between the last two pairs.</summary>
    public void AddFace()
    {
        var from = vertex - 4;
        ReadOnlySpan<int> face = [from, from + 2, from + 3, from, from + 3, from + 1];
        face.CopyTo(triangles.AsSpan(index));
        index += face.Length;
    }

    public void WriteTo(PolygonMeshInfo info)
    {
        info.vertices = vertices;
        info.normals = normals;
        info.tangents = tangents;
        info.uvs = uvs;
        info.wallPlaces = wallPlaces;
        info.triangles = triangles;
        info.success = true;
    }
}
