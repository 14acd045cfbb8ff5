using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Turns the surface of a junction so that it fits the streets that meet there.</summary>
static class JunctionAlignment
{
    /// <summary>Turns the x axis to a direction.</summary>
    public static void Align(Transform transform, Vector3 direction) =>
        transform.Rotation = JunctionShape.TurnAboutVertical(transform.Right, direction) * transform.Rotation;
}

/// <summary>Covers the ends of flat streets with a flat square where they meet.</summary>
public sealed class JunctionProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshDisplay display)
    : MeshProximityVisualization<EasyJunction>(processDistanceSquared, objectsProcessedPerFrame, display)
{
    static readonly Vector3 roadYOffset = new(0, 0.04f, 0);
    static readonly Quaternion halfTurn = Rotations.Yaw(180);

    protected override ProceduralMeshObject? Build(EasyJunction feature)
    {
        var corners = feature.junctionType switch
        {
            JunctionType.T_Junction or JunctionType.CrossJunction => EasyJunction.junction_X_T_points,
            JunctionType.Simple => EasyJunction.junction_S_points,
            _ => null,
        };
        if (corners is null)
            return null;
        var mesh = Display.MeshPool.Get();
        Meshing.FlatQuad(corners, mesh);
        var shown = Display.Show(mesh, feature.intersectionPoint + roadYOffset);
        Display.Configuration.ConfigureJunction(shown.meshRenderer, feature.junctionType);
        JunctionAlignment.Align(shown.meshTransform, feature.GetTipDirection());
        // The stem of a T is its left road. It has to lie on the side of -z.
        if (feature.IsTJunction && Vector3.Dot(shown.meshTransform.Forward, feature.GetLeftDirection()) > 0)
            shown.meshTransform.Rotation = halfTurn * shown.meshTransform.Rotation;
        return shown;
    }
}

/// <summary>Shows junctions that have kerbs and crosswalks. They go with the streets that have kerbs.</summary>
public sealed class JunctionMeshProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame,
    MyObjectPool poolT, MyObjectPool poolCross, Transform parent)
    : MemoryVisualizingProximityProcessor<EasyJunction>(processDistanceSquared,
    objectsProcessedPerFrame)
{
    /// <summary>The pool of each shown piece. A junction may get another type while it is shown.</summary>
    readonly Dictionary<SceneObject, MyObjectPool> pools = [];

    MyObjectPool? PoolOf(EasyJunction junction) => junction.junctionType switch
    {
        JunctionType.T_Junction => poolT,
        JunctionType.CrossJunction => poolCross,
        _ => null,
    };

    protected override bool Show(EasyJunction feature)
    {
        if (PoolOf(feature) is not { } pool || pool.Get() is not { } o)
            return false;
        pools[o] = pool;
        o.Transform.SetParent(parent);
        o.Transform.Position = feature.intersectionPoint;
        JunctionAlignment.Align(o.Transform, feature.IsTJunction ? feature.GetLeftDirection() : feature.GetTipDirection());
        feature.mesh_3d = o;
        return true;
    }

    protected override bool Hide(EasyJunction feature)
    {
        if (feature.mesh_3d is null)
            return false;
        feature.mesh_3d.Transform.Rotation = Quaternion.Identity;
        pools.Remove(feature.mesh_3d, out var pool);
        pool!.Release(feature.mesh_3d);
        feature.mesh_3d = null;
        return true;
    }
}
