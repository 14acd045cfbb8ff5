using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Combines positions, rotations and scales of an object and all its parents. If the object is null, returns zero, identity or one.
/// </summary>
public static class SplineObjectUtility
{
    /// <summary>
    /// Returns the matrix from the object's local space to the space of the straightened spline, in which z leads along it.
    /// </summary>
    /// <param name="forceSplineSpace">
    /// If true, all objects are placed by <see cref="SplineObject.localSplinePosition"/>. Otherwise those that aren't bent are placed by
    /// their transform.
    /// </param>
    public static Matrix4x4 GetCombinedParentMatrixs(SplineObject? so, bool forceSplineSpace)
    {
        var combined = Matrix4x4.Identity;
        for (var level = 0; so is not null && level < SplineObjectParents.MostLevels; level++, so = so.soParent)
        {
            var isBent = forceSplineSpace || so.Type == SplineObjectType.DEFORMATION;
            combined *= Matrix4x4.CreateScale(so.Transform.LocalScale)
                * Matrix4x4.CreateFromQuaternion(isBent ? so.localSplineRotation : so.Transform.LocalRotation)
                * Matrix4x4.CreateTranslation(isBent ? so.localSplinePosition : so.Transform.LocalPosition);
        }
        return combined;
    }

    public static Quaternion GetCombinedParentRotations(SplineObject? so)
    {
        var combined = Quaternion.Identity;
        for (var level = 0; so is not null && level < SplineObjectParents.MostLevels; level++, so = so.soParent)
            combined = so.localSplineRotation * combined;
        return combined;
    }

    /// <summary>Adds the positions. Rotations aren't considered.</summary>
    public static Vector3 GetCombinedParentPositions(SplineObject? so)
    {
        var combined = Vector3.Zero;
        for (var level = 0; so is not null && level < SplineObjectParents.MostLevels; level++, so = so.soParent)
            combined += so.localSplinePosition;
        return combined;
    }

    public static Vector3 GetCombinedParentScales(SplineObject? so)
    {
        var combined = Vector3.One;
        for (var level = 0; so is not null && level < SplineObjectParents.MostLevels; level++, so = so.soParent)
            combined *= so.Transform.LocalScale;
        return combined;
    }

    /// <summary>Returns a number that is the same for all objects with the same bent parents.</summary>
    public static int GetCombinedParentHashCodes(SplineObject so)
    {
        var sum = 0;
        var above = so.soParent;
        for (var level = 0; above is { Type: SplineObjectType.DEFORMATION }
            && level < SplineObjectParents.MostLevels; level++, above = above.soParent)
            sum = unchecked(sum + above.InstanceId);
        return sum;
    }

    /// <summary>Returns the topmost spline object among the transform and its parents.</summary>
    public static SplineObject? GetRootSplineObject(Transform? transform)
    {
        SplineObject? root = null;
        for (var level = 0; transform is not null && level < SplineObjectParents.MostLevels; level++, transform = transform.Parent)
            root = transform.Object.Get<SplineObject>() ?? root;
        return root;
    }

    public static SplineObject? GetRootSplineObject(SplineObject? so)
    {
        for (var level = 0; so?.soParent is { } above && level < SplineObjectParents.MostLevels; level++)
            so = above;
        return so;
    }

    /// <summary>Returns the box around the object's present meshes in world space. It is empty if there are none.</summary>
    public static Bounds GetCombinedBounds(SplineObject so)
    {
        Bounds? all = null;
        foreach (var container in so.meshContainers)
        {
            if (container.GetInstanceMesh() is not { } mesh)
                continue;
            var box = mesh.Bounds.Transformed(so.Transform.World);
            if (all is { } others)
                box.Include(others);
            all = box;
        }
        return all ?? default;
    }

    /// <summary>Tells whether the object must be bent, or would look the same as a follower.</summary>
    public static SplineObjectType GetAutoType(SplineObject so) => AutoType.Of(so);
}
