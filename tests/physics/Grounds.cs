using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>Small pieces of ground to drive on.</summary>
static class Grounds
{
    /// <summary>A flat square at height 0 that reaches this many metres to each side, and consists of cells x cells quads.</summary>
    public static SceneObject Flat(Scene scene, float reach, int cells) => Hilly(scene, reach, cells, (_, _) => 0);

    public static SceneObject Hilly(Scene scene, float reach, int cells, Func<float, float, float> height)
    {
        var o = scene.Create("ground");
        o.Layer = Layers.Ground;
        o.Add<MeshCollider>(c => c.Mesh = Grid(reach, cells, height));
        return o;
    }

    public static Mesh Grid(float reach, int cells, Func<float, float, float> height)
    {
        var mesh = new Mesh { Positions = new Vector3[(cells + 1) * (cells + 1)], Triangles = new int[cells * cells * 6] };
        for (var z = 0; z <= cells; z++)
            for (var x = 0; x <= cells; x++)
            {
                var (px, pz) = (reach * (2f * x / cells - 1), reach * (2f * z / cells - 1));
                mesh.Positions[z * (cells + 1) + x] = new Vector3(px, height(px, pz), pz);
            }
        var i = 0;
        for (var z = 0; z < cells; z++)
            for (var x = 0; x < cells; x++)
            {
                var a = z * (cells + 1) + x;
                foreach (var corner in (ReadOnlySpan<int>)[a, a + cells + 1, a + 1, a + 1, a + cells + 1, a + cells + 2])
                    mesh.Triangles[i++] = corner;
            }
        return mesh;
    }
}
