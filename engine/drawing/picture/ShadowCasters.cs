using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>
/// Finds the objects whose shadow can be visible: a line from the object to where its shadow meets the ground (height 0) has to cross
/// the part of the view that has shadows.
/// </summary>
sealed class ShadowCasters
{
    int[] layers = [];

    /// <summary>Returns a copy of <see cref="RenderTable.ShadowLayers"/>, with 0 for each object whose shadow can't be visible.</summary>
    public int[] Mark(RenderTable table, View camera, float distance, Vector3 toSun)
    {
        if (layers.Length < table.ShadowLayers.Length)
            layers = new int[table.ShadowLayers.Length];
        Span<Vector4> planes = stackalloc Vector4[6];
        Frustum.Planes(camera.ViewProjection, planes);
        var ahead = Vector3.Transform(Vector3.UnitZ, camera.Rotation);
        planes[5] = new Vector4(-ahead, Vector3.Dot(ahead, camera.Eye) + distance);

        var reach = new Vector<float>(ShadowFit.Reach);
        var perMetre = 1 / MathF.Max(toSun.Y, 0.05f);
        for (var i = 0; i < table.Count; i += Vector<float>.Count)
        {
            var x = Frustum.Load(table.CenterX, i);
            var y = Frustum.Load(table.CenterY, i);
            var z = Frustum.Load(table.CenterZ, i);
            var r = Frustum.Load(table.Radius, i);
            var shadowLength = Vector.Min((Vector.Max(y, Vector<float>.Zero) + r) * perMetre, reach);
            var outside = Vector<int>.Zero;
            foreach (ref readonly var p in planes)
            {
                var start = x * p.X + y * p.Y + z * p.Z + new Vector<float>(p.W);
                var end = start - shadowLength * Vector3.Dot(new Vector3(p.X, p.Y, p.Z), toSun);
                outside |= Vector.LessThan(Vector.Max(start, end), -r);
            }
            Store(Vector.AndNot(Frustum.Load(table.ShadowLayers, i), outside), i);
        }
        return layers;
    }

    void Store(Vector<int> values, int i) =>
        Unsafe.WriteUnaligned(ref Unsafe.As<int, byte>(ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(layers), i)), values);
}
