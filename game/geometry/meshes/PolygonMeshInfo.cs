using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>The data of a mesh. Unlike <see cref="Mesh"/>, it can be created on worker tasks.</summary>
public sealed class PolygonMeshInfo
{
    /// <summary>The origin of the vertices in scene space.</summary>
    public Vector3 centroid;
    public float renderHeight;

    /// <summary>False if the mesh couldn't be created; then the other fields must not be used.</summary>
    public bool success;
    public Vector3[]? vertices;
    public int[]? triangles;
    public Vector3[]? normals;
    public Vector2[]? uvs;

    /// <summary>
    /// For each vertex of a building's wall: its distance from the wall's start, and the wall's length, both divided by 256 m. The shader
    /// uses them to fit whole windows into the wall.
    /// </summary>
    public Vector2[]? wallPlaces;
    public Color[]? vertexColors;
    public Vector4[]? tangents;
}
