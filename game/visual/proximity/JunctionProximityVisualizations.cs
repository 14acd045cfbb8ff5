using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Turns the surface of a junction so that it fits the streets that meet there.</summary>
static class JunctionAlignment
{
    static readonly Quaternion inverseJunctionRotation = Rotations.Yaw(180);

    /// <summary>Turns the x axis to a direction. A T junction is then turned by 180 degrees if its stem points to the wrong side.</summary>
    public static void Align(Transform transform, EasyJunction junction, Vector3 direction, float flipThreshold)
    {
        var rotation = TurnAboutVertical(transform.Right, direction) * transform.Rotation;
        if (junction.junctionType == JunctionType.T_Junction
            && Vector3.Dot(Vector3.Transform(Vector3.UnitZ, rotation), junction.GetLeftDirection()) > flipThreshold)
            rotation = inverseJunctionRotation * rotation;
        transform.Rotation = rotation;
    }

    /// <summary>
    /// Turns about the vertical axis only. The shortest turn between opposite directions could use any axis, and put the junction upside
    /// down.
    /// </summary>
    static Quaternion TurnAboutVertical(Vector3 from, Vector3 to)
    {
        if (to == Vector3.Zero)
            return Quaternion.Identity;
        var angle = MathF.Atan2(from.Z, from.X) - MathF.Atan2(to.Z, to.X);
        return Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
    }
}

/// <summary>Covers the ends of flat streets with a flat square where they meet.</summary>
public sealed class JunctionProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, FeatureMeshPlace place)
    : MeshProximityVisualization<EasyJunction>(processDistanceSquared, objectsProcessedPerFrame, place)
{
    static readonly Vector3 roadYOffset = new(0, 0.04f, 0);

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
        var mesh = Place.MeshPool.Get();
        Meshing.FlatQuad(corners, mesh);
        var shown = Place.Show(mesh, feature.intersectionPoint + roadYOffset);
        Place.Configuration.ConfigureJunction(shown.meshRenderer, feature.junctionType);
        JunctionAlignment.Align(shown.meshTransform, feature, feature.GetTipDirection(), flipThreshold: 0);
        return shown;
    }
}

/// <summary>Shows junctions with kerbs and crosswalks, for streets that have kerbs, too.</summary>
public sealed class JunctionMeshProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame,
    MyObjectPool poolT, MyObjectPool poolCross, Transform parent)
    : MemoryVisualizingProximityProcessor<EasyJunction>(processDistanceSquared,
    objectsProcessedPerFrame)
{
    const float FlipThreshold = 0.1f;

    MyObjectPool? PoolOf(EasyJunction junction) => junction.junctionType switch
    {
        JunctionType.T_Junction => poolT,
        JunctionType.CrossJunction => poolCross,
        _ => null,
    };

    protected override bool Show(EasyJunction feature)
    {
        if (PoolOf(feature)?.Get() is not { } o)
            return false;
        o.Transform.SetParent(parent);
        o.Transform.Position = feature.intersectionPoint;
        JunctionAlignment.Align(
            o.Transform,
            feature,
            feature.IsTJunction ? feature.GetLeftDirection() : feature.GetTipDirection(),
            FlipThreshold);
        feature.mesh_3d = o;
        return true;
    }

    protected override bool Hide(EasyJunction feature)
    {
        if (feature.mesh_3d is null)
            return false;
        feature.mesh_3d.Transform.Rotation = Quaternion.Identity;
        PoolOf(feature)!.Release(feature.mesh_3d);
        feature.mesh_3d = null;
        return true;
    }
}
