using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Copies and changes meshes before they are bent.</summary>
public static class MeshUtility
{
    /// <summary>
    /// Positions, normals and tangents are copied, because bending changes them. The other arrays are shared with the source.
    /// </summary>
    internal static Mesh Copy(Mesh source)
    {
        var copy = new Mesh
        {
            Name = source.Name,
            Positions = [.. source.Positions],
            Normals = [.. source.Normals],
            Tangents = [.. source.Tangents],
            Triangles = source.Triangles,
            SubMeshes = source.SubMeshes,
            Colors = source.Colors,
            Bounds = source.Bounds,
        };
        source.Uvs.CopyTo(copy.Uvs, 0);
        copy.Changed();
        return copy;
    }

    /// <summary>Reverses the order of vertices in every triangle, so that its back becomes its front.</summary>
    public static void ReverseTriangles(Mesh mesh)
    {
        int[] reversed = [.. mesh.Triangles];
        for (var i = 0; i + 2 < reversed.Length; i += 3)
            (reversed[i], reversed[i + 1]) = (reversed[i + 1], reversed[i]);
        mesh.Triangles = reversed;
        mesh.Changed();
    }

    /// <summary>Returns a new mesh whose longest edges have been halved repeatedly. Null if there is no original mesh.</summary>
    /// <param name="longestEdge">The length of the longest edge before the last pass.</param>
    /// <param name="maxResolution"> How many passes were made, if the next one would have made too many vertices. Otherwise -1. </param>
    public static Mesh? GetSubdividedOriginalMesh(
        Mesh? originalMesh,
        int resolution,
        bool onlyZ,
        out float longestEdge,
        out int maxResolution)
    {
        longestEdge = 0;
        maxResolution = 0;
        if (originalMesh is null)
            return null;
        var job = new MeshSubdivisionJob(originalMesh, onlyZ);
        job.Execute(resolution);
        longestEdge = job.LongestEdge;
        maxResolution = job.MostDivisions;
        return job.ToMesh();
    }

    /// <summary>
    /// Makes all triangles that meet at a position use the same vertex. Then normals that are computed from the triangles are smooth across
    /// seams of the texture.
    /// </summary>
    public static void SetSeamlessTriangles(MeshContainer mc)
    {
        if (mc.GetInstanceMesh() is not { } mesh)
            return;
        var vertices = HandleCachedResources.FetchOriginVertices(mc);
        var firstAt = new Dictionary<Vector3, int>(vertices.Length);
        for (var i = 0; i < vertices.Length; i++)
            firstAt.TryAdd(vertices[i], i);
        mesh.Triangles = Array.ConvertAll(mesh.Triangles, i => firstAt[vertices[i]]);
        mesh.Changed();
    }
}
