namespace Streethaul.Geometry;

/// <summary>
/// Which data is written to a mesh in addition to positions and triangles. Tangents need both normals and texture coordinates.
/// </summary>
[Flags]
public enum VertexAttributesUsed
{
    Default = 0,
    Normals = 1,
    UVs = 2,
    Tangents = Normals | UVs,
    Colors = 4,
}
