namespace Streethaul.Geometry;

/// <summary>What is written into a mesh beside positions and triangles. Tangents need both normals and texture coordinates.</summary>
[Flags]
public enum VertexAttributesUsed
{
    Default = 0,
    Normals = 1,
    UVs = 2,
    Tangents = Normals | UVs,
    Colors = 4,
}
