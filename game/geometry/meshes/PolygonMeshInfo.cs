using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>The description of a mesh that every mesh builder returns; it is made on worker tasks and holds no engine mesh.</summary>
public sealed class PolygonMeshInfo
{
    /// <summary>The point that the vertices are relative to.</summary>
    public Vector3 centroid;
    public float renderHeight;

    /// <summary>Only a successful description is written into a mesh.</summary>
    public bool success;
    public Vector3[]? vertices;
    public int[]? triangles;
    public Vector3[]? normals;
    public Vector2[]? uvs;

    /// <summary>
    /// Of a building's walls: how far from where the wall starts, and its length, in parts of 256 m. Lets rows of windows fit.
    /// </summary>
    public Vector2[]? wallPlaces;
    public Color[]? vertexColors;
    public Vector4[]? tangents;
}
