using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Common;

/// <summary>Finds triangles of different looks that overlap in one plane, which makes the picture flicker.</summary>
static class Overlaps
{
    public readonly record struct Overlap(string Between, Vector3 Place, float SquareMetres);

    /// <summary>Metres. Surfaces slightly farther apart than this can be told apart by the renderer's depth buffer.</summary>
    const float SamePlane = 0.001f;

    /// <summary>Overlaps that are narrower than this, in metres, are seams.</summary>
    const float Seam = 0.02f;

    const float CellSize = 8;

    readonly record struct Face(MeshRenderer Renderer, Vector3 A, Vector3 B, Vector3 C, Vector3 Normal, int Look, Bounds Box);

    public static List<Overlap> Around(SceneObject city, Vector3 place, float reach)
    {
        var cells = new Dictionary<(int X, int Z, int Layer), List<Face>>();
        var near = new Bounds(place, new(2 * reach, 1000, 2 * reach));
        foreach (var r in city.GetInChildren<MeshRenderer>())
            if (r is { IsVisible: true, Mesh: { } mesh, Object.Name: "Building" or "Road" or "JunctionT" or "JunctionCross" }
                && Bounds.Around(mesh.Positions).Transformed(r.Transform.World).Intersects(near))
                Sort(r, near, cells);
        var found = new List<Overlap>();
        foreach (var (cell, faces) in cells)
            for (var i = 0; i < faces.Count; i++)
                for (var k = 0; k < i; k++)
                    if (Compare(faces[i], faces[k], (cell.X, cell.Z)) is { } overlap)
                        found.Add(overlap);
        return found;
    }

    static (int X, int Z) CellOf(Vector3 p) => ((int)MathF.Floor(p.X / CellSize), (int)MathF.Floor(p.Z / CellSize));

    /// <summary>
    /// Sorts a mesh's triangles into the cells that they touch. Roofs are left out, because they can't be seen from a truck.
    /// </summary>
    static void Sort(MeshRenderer r, Bounds near, Dictionary<(int, int, int), List<Face>> cells)
    {
        var mesh = r.Mesh!;
        var world = r.Transform.World;
        var isHouse = r.Object.Name == "Building";
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var a = Corner(i);
            var b = Corner(i + 1);
            var c = Corner(i + 2);
            var box = Bounds.Around([a, b, c]);
            var normal = Vector3.Cross(b - a, c - a).Normalized();
            if (!box.Intersects(near) || isHouse && MathF.Abs(normal.Y) > 0.1f)
                continue;
            var face = new Face(r, a, b, c, normal, isHouse ? r.Object.InstanceId : (int)mesh.Colors[mesh.Triangles[i]].ToBytes(), box);
            var layer = isHouse ? -1 : (int)MathF.Round(a.Y / SamePlane / 2.5f);
            var first = CellOf(box.Min);
            var last = CellOf(box.Max);
            for (var x = first.X; x <= last.X; x++)
                for (var z = first.Z; z <= last.Z; z++)
                {
                    if (!cells.TryGetValue((x, z, layer), out var faces))
                        cells[(x, z, layer)] = faces = [];
                    faces.Add(face);
                }
        }

        Vector3 Corner(int i) => Vector3.Transform(mesh.Positions[mesh.Triangles[i]], world);
    }

    /// <summary>
    /// Returns the overlap of two faces in a cell, or null. Two faces can share several cells, so their overlap is only counted in the cell
    /// in which it begins.
    /// </summary>
    static Overlap? Compare(in Face p, in Face q, (int, int) cell)
    {
        if (p.Look == q.Look || Vector3.Dot(p.Normal, q.Normal) < 0.999f || CellOf(Vector3.Max(p.Box.Min, q.Box.Min)) != cell)
            return null;
        if (Off(p, q.A) || Off(p, q.B) || Off(p, q.C))
            return null;
        var common = Cut(Cut(Cut([q.A, q.B, q.C], p.A, p.B, p.Normal), p.B, p.C, p.Normal), p.C, p.A, p.Normal);
        var area = 0f;
        for (var i = 2; i < common.Count; i++)
            area += Vector3.Cross(common[i - 1] - common[0], common[i] - common[0]).Length() / 2;
        if (area == 0 || area < Seam * Bounds.Around([.. common]).Size.Length())
            return null;
        return new($"{p.Renderer.Object.Name} and {q.Renderer.Object.Name}", common[0], area);
    }

    static bool Off(in Face face, Vector3 point) => MathF.Abs(Vector3.Dot(point - face.A, face.Normal)) > SamePlane;

    /// <summary>Returns the part of the ring on the inner side of a triangle's edge.</summary>
    static List<Vector3> Cut(List<Vector3> ring, Vector3 from, Vector3 to, Vector3 normal)
    {
        var inwards = Vector3.Cross(normal, to - from);
        var kept = new List<Vector3>();
        for (var i = 0; i < ring.Count; i++)
        {
            var a = ring[i];
            var b = ring[(i + 1) % ring.Count];
            var depthA = Vector3.Dot(a - from, inwards);
            var depthB = Vector3.Dot(b - from, inwards);
            if (depthA >= 0)
                kept.Add(a);
            if (depthA >= 0 != depthB >= 0)
                kept.Add(Vector3.Lerp(a, b, depthA / (depthA - depthB)));
        }
        return kept;
    }
}
