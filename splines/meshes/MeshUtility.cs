using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Meshes made ready for bending.</summary>
public static class MeshUtility
{
    /// <summary>Positions, normals and tangents of its own, for a bend writes into them; the rest is shared.</summary>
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

    /// <summary>Turns every face round.</summary>
    public static void ReverseTriangles(Mesh mesh)
    {
        int[] reversed = [.. mesh.Triangles];
        for (var i = 0; i + 2 < reversed.Length; i += 3)
            (reversed[i], reversed[i + 1]) = (reversed[i + 1], reversed[i]);
        mesh.Triangles = reversed;
        mesh.Changed();
    }

    /// <summary>A new mesh whose longest edges were halved again and again; none for no mesh.</summary>
    /// <param name="longestEdge">Before the last division.</param>
    /// <param name="maxResolution">-1, or how often it could be divided before it had too many vertices.</param>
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
    /// Lets triangles that meet at a place use the same vertex, so that normals worked out from them are smooth across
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
