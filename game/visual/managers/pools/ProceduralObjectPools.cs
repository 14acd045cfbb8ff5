using System.Numerics;

namespace Streethaul.Visual;

/// <summary>A pool of objects that show a generated mesh. While they are in the pool, they stay in the scene, invisible.</summary>
public abstract class ProceduralObjectPool<T>(Template template, Transform defaultParent, int defaultCapacity, int maximum)
    : Pool<T>(defaultCapacity, maximum) where T : ProceduralMeshObject
{
    protected abstract T Describe(SceneObject copy);
    protected override T Create() => Describe(Copy(template, defaultParent));
    protected override void Prepare(T o) => o.meshRenderer.IsVisible = true;

    /// <summary>
    /// Resets everything that a user may have changed. Otherwise a street could lack shadows because its object was on the minimap before.
    /// </summary>
    protected override void Reset(T o)
    {
        var renderer = o.meshRenderer;
        o.mesh = null;
        renderer.Mesh = null;
        renderer.Properties = null;
        renderer.IsVisible = false;
        renderer.CastsShadow = true;
        renderer.ReceivesShadow = true;
        renderer.SortingOrder = 0;
        o.meshTransform.Object.Layer = Layers.Default;
    }

    protected override void Destroy(T o) => o.meshTransform.Object.Destroy();
    protected void Return(T o) => o.meshTransform.SetParent(defaultParent);
}

public sealed class MyProceduralMeshObjectPool(Template template, Transform defaultParent, int defaultCapacity, int maximum)
    : ProceduralObjectPool<ProceduralMeshObject>(template, defaultParent, defaultCapacity, maximum)
{
    protected override ProceduralMeshObject Describe(SceneObject copy) => new(copy);

    protected override void Reset(ProceduralMeshObject o)
    {
        base.Reset(o);
        o.meshTransform.Place(Vector3.Zero, Quaternion.Identity);
    }
}

/// <summary>A pool of objects whose collider has the shape of their mesh.</summary>
public sealed class MyProceduralCollisionObjectPool(Template template, Transform defaultParent, int defaultCapacity, int maximum)
    : ProceduralObjectPool<ProceduralCollisionObject>(template, defaultParent, defaultCapacity, maximum)
{
    protected override ProceduralCollisionObject Describe(SceneObject copy) => new(copy);

    protected override void Reset(ProceduralCollisionObject o)
    {
        base.Reset(o);
        Return(o);
        o.meshCollider.Mesh = null;
    }
}

/// <summary>A pool of objects with a box collider. They are inactive while they are in the pool.</summary>
public sealed class MyProceduralBoxCollisionObjectPool(Template template, Transform defaultParent, int defaultCapacity, int maximum)
    : ProceduralObjectPool<ProceduralBoxCollisionObject>(template, defaultParent, defaultCapacity, maximum)
{
    protected override ProceduralBoxCollisionObject Describe(SceneObject copy) => new(copy);

    protected override void Prepare(ProceduralBoxCollisionObject o)
    {
        base.Prepare(o);
        o.meshTransform.Object.SetActive(true);
    }

    protected override void Reset(ProceduralBoxCollisionObject o)
    {
        base.Reset(o);
        Return(o);
        o.meshTransform.Object.SetActive(false);
    }
}

public sealed class MyTextMeshPool(Template template, Transform defaultParent, int defaultCapacity, int maximum)
    : Pool<ProceduralTextMeshObject>(defaultCapacity, maximum)
{
    protected override ProceduralTextMeshObject Create() => new(Copy(template, defaultParent));
    protected override void Prepare(ProceduralTextMeshObject o) => o._transform.Object.SetActive(true);
    protected override void Reset(ProceduralTextMeshObject o) => o._transform.Object.SetActive(false);
    protected override void Destroy(ProceduralTextMeshObject o) => o._transform.Object.Destroy();
}
