/*
 * The source's vertex data is copied into lists, one for each kind of data. AddMidpoint appends
 * one entry to every list that isn't empty, so an index means the same vertex in all of them.
 * ToMesh then builds a new mesh from the lists and the caller's triangles.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// The vertices of a mesh, to which points between existing ones can be added. Data that the mesh doesn't have stays empty.
/// </summary>
sealed class GrowingMesh(Mesh source)
{
    public readonly List<Vector3> Positions = [.. source.Positions];
    readonly List<Vector3> normals = [.. source.Normals];
    readonly List<Vector4> tangents = [.. source.Tangents];
    readonly List<Color> colors = [.. source.Colors];
    readonly List<Vector2>[] uvs = Array.ConvertAll(source.Uvs, uv => uv?.ToList() ?? []);

    public int Count => Positions.Count;

    /// <summary>
    /// Returns the index of the new vertex. Existing indices stay valid because vertices are only
    /// appended, but a second call with the same pair adds another vertex.
    /// </summary>
    public int AddMidpoint(int a, int b)
    {
        foreach (var uv in uvs)
            if (uv.Count > 0)
                uv.Add((uv[a] + uv[b]) / 2);
        if (normals.Count > 0)
            normals.Add((normals[a] + normals[b]).Normalized());
        if (colors.Count > 0)
            colors.Add(Color.Lerp(colors[a], colors[b], 0.5f));
        if (tangents.Count > 0)
        {
            // W holds only a sign, so it is set to 1 or -1 and not averaged; opposite signs add up
            // to 0 and give 1.
            var sum = tangents[a] + tangents[b];
            tangents.Add(new Vector4(new Vector3(sum.X, sum.Y, sum.Z).Normalized(), sum.W >= 0 ? 1 : -1));
        }
        Positions.Add((Positions[a] + Positions[b]) / 2);
        return Count - 1;
    }

    public Mesh ToMesh(int[] triangles, int[] subMeshes)
    {
        var mesh = new Mesh
        {
            Name = source.Name,
            Positions = [.. Positions],
            Normals = [.. normals],
            Tangents = [.. tangents],
            Colors = [.. colors],
            Triangles = triangles,
            SubMeshes = subMeshes,
        };
        // Empty channels become null again, as they may be in the source.
        for (var i = 0; i < uvs.Length; i++)
            mesh.Uvs[i] = uvs[i].Count > 0 ? [.. uvs[i]] : null;
        mesh.RecalculateBounds();
        mesh.Changed();
        return mesh;
    }
}
