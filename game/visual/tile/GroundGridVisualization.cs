using System.Numerics;

namespace Streethaul.Visual;

using static StringHelper;

/// <summary>Holds flat squares of ground, which are placed and taken back as the truck moves from tile to tile.</summary>
public sealed class GroundGridVisualization(MyMeshPool meshPool)
{
    /// <summary>In metres: thick enough that fast objects can't fall through.</summary>
    const float ColliderDepth = 4;

    /// <summary>In metres: just below all other flat surfaces.</summary>
    const float Height = -0.01f;

    readonly Stack<SceneObject> pool = [];
    readonly List<MeshRenderer> renderers = [];

    public void CreateGround(Vector3 tileCenter, float tileExtends, SceneObject parent, VisualizationConfiguration configuration)
    {
        var mesh = meshPool.Get();
        Meshing.FlatQuad(Helpers.GetSquarePointsAround(tileCenter, tileExtends), mesh);
        var ground = parent.Scene.Create(TILE_GROUND_OBJECT_NAME, parent);
        ground.SetActive(false);
        ground.Layer = Layers.Ground;
        ground.Transform.Position = new(0, Height, 0);
        var size = new Vector3(2 * tileExtends, ColliderDepth, 2 * tileExtends);
        ground.Add<BoxCollider>(c =>
        {
            c.Center = tileCenter with { Y = -ColliderDepth / 2 };
            c.Size = size;
        });
        renderers.Add(ground.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            configuration.ConfigureGround(r);
        }));
        pool.Push(ground);
    }

    /// <summary>Returns null if all squares are in use.</summary>
    public SceneObject? GetAvailableGround()
    {
        if (!pool.TryPop(out var ground))
            return null;
        ground.SetActive(true);
        return ground;
    }

    public void ReturnGround(SceneObject ground)
    {
        ground.SetActive(false);
        pool.Push(ground);
    }

    /// <summary>
    /// Returns all meshes to their pool, and destroys the squares that aren't in use. Those in use are destroyed with their parent.
    /// </summary>
    public void Release()
    {
        foreach (var renderer in renderers)
        {
            meshPool.Release(renderer.Mesh!);
            renderer.Mesh = null;
        }
        renderers.Clear();
        while (pool.TryPop(out var ground))
            ground.Destroy();
    }
}
