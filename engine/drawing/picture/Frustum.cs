using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>Finds the objects in a camera's view by their bounding spheres, several at a time.</summary>
static class Frustum
{
    /// <summary>The six planes of the view, which face inwards. The distance of a point p from one is dot(plane, (p, 1)).</summary>
    public static void Planes(in Matrix4x4 viewProjection, Span<Vector4> planes)
    {
        var m = viewProjection;
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        planes[0] = w + x;
        planes[1] = w - x;
        planes[2] = w + y;
        planes[3] = w - y;
        planes[4] = w + z;
        planes[5] = w - z;
        for (var i = 0; i < 6; i++)
            planes[i] /= new Vector3(planes[i].X, planes[i].Y, planes[i].Z).Length();
    }

    /// <summary>
    /// Writes the rows whose sphere is in the view and whose layer is in the mask, and returns their number. Spheres with a radius below
    /// <paramref name="smallest"/> per metre of distance are too small to draw.
    /// </summary>
    public static int Find(
        RenderTable table,
        in Matrix4x4 viewProjection,
        Vector3 eye,
        float smallest,
        int[] layers,
        int mask,
        Span<int> found)
    {
        Span<Vector4> planes = stackalloc Vector4[6];
        Planes(viewProjection, planes);
        var count = table.Count;
        var n = 0;
        var width = Vector<float>.Count;
        var least = new Vector<float>(smallest * smallest);
        var wanted = new Vector<int>(mask);
        for (var i = 0; i < count; i += width)
        {
            // The arrays are longer than Count, so reading past the last row is safe.
            var outside = Vector.Equals(Load(layers, i) & wanted, Vector<int>.Zero);
            // PERF: for a shadow map, most rows are already excluded here.
            if (Vector.EqualsAll(outside, Vector<int>.AllBitsSet))
                continue;
            var x = Load(table.CenterX, i);
            var y = Load(table.CenterY, i);
            var z = Load(table.CenterZ, i);
            var r = Load(table.Radius, i);
            foreach (ref readonly var p in planes)
                outside |= Vector.LessThan(x * p.X + y * p.Y + z * p.Z + new Vector<float>(p.W), -r);
            var (dx, dy, dz) = (x - new Vector<float>(eye.X), y - new Vector<float>(eye.Y), z - new Vector<float>(eye.Z));
            outside |= Vector.LessThan(r * r, (dx * dx + dy * dy + dz * dz) * least);
            if (Vector.EqualsAll(outside, Vector<int>.AllBitsSet))
                continue;
            var end = Math.Min(width, count - i);
            for (var k = 0; k < end; k++)
                if (outside[k] == 0)
                    found[n++] = i + k;
        }
        return n;
    }

    public static Vector<T> Load<T>(T[] values, int i) =>
        Unsafe.ReadUnaligned<Vector<T>>(ref Unsafe.As<T, byte>(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(values), i)));
}
