/*
 * Hands the arrays of a PolygonMeshInfo to a Mesh, and then tells the mesh that it has changed.
 */
namespace Streethaul.Geometry;

static class MeshWriter
{
    public static bool Write(PolygonMeshInfo info, Mesh mesh, VertexAttributesUsed attributes, bool tangents, bool normals, bool bounds)
    {
        // If the info has no valid data, the mesh keeps its earlier content.
        if (!info.success)
            return false;
        mesh.Positions = info.vertices ?? [];
        mesh.Triangles = info.triangles ?? [];
        mesh.SubMeshes = [];

        // Unused attributes must be set too. A pooled mesh may still have the old ones, whose length differs.
        mesh.Normals = Chosen(VertexAttributesUsed.Normals, info.normals);
        mesh.Uv = Chosen(VertexAttributesUsed.UVs, info.uvs);
        // This is set whatever the attributes are. For a mesh without walls it is null, which
        // replaces the places of an earlier building.
        mesh.Uvs[1] = info.wallPlaces;
        mesh.Tangents = Chosen(VertexAttributesUsed.Tangents, info.tangents);
        mesh.Colors = Chosen(VertexAttributesUsed.Colors, info.vertexColors);
        // The recalculations must wait until the positions and triangles are set, since they are
        // based on them.
        if (tangents)
            mesh.RecalculateTangents();
        if (normals)
            mesh.RecalculateNormals();
        if (bounds)
            mesh.RecalculateBounds();
        mesh.Changed();
        return true;

        T[] Chosen<T>(VertexAttributesUsed attribute, T[]? values) => attributes.HasFlag(attribute) && values is not null ? values : [];
    }

    public static bool WriteAll(PolygonMeshInfo info, Mesh mesh) =>
        Write(info, mesh, VertexAttributesUsed.Tangents | VertexAttributesUsed.Colors, false, false, true);
}
