using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Adds scene objects to a spline.</summary>
public static class SplineObjectCreation
{
    /// <summary>
    /// Bends the object's meshes along the spline. Position and rotation are in spline space: x metres to the right, y upwards and z along
    /// the spline. The object is hidden until it has been bent.
    /// </summary>
    /// <param name="parent">The new parent of the object. If it is null, the parent is the spline.</param>
    public static SplineObject CreateDeformation(
        this Spline spline,
        SceneObject go,
        Vector3 localSplinePosition,
        Quaternion localSplineRotation,
        Transform? parent = null,
        bool worldPositionStays = true)
    {
        var so = spline.Create(SplineObjectType.DEFORMATION, go, localSplinePosition, localSplineRotation, parent, worldPositionStays);
        so.meshMode = MeshMode.CREATED_AT_RUNTIME;
        if (so.MeshContainerCount == 0)
        {
            go.Transform.LocalPosition = localSplinePosition;
            go.Transform.LocalRotation = localSplineRotation;
        }
        return so;
    }

    /// <summary>Places the object on the spline without bending it.</summary>
    public static SplineObject CreateFollower(
        this Spline spline,
        SceneObject go,
        Vector3 localSplinePosition,
        Quaternion localSplineRotation,
        Transform? parent = null,
        bool worldPositionStays = true) =>
        spline.Create(SplineObjectType.FOLLOWER, go, localSplinePosition, localSplineRotation, parent, worldPositionStays);

    static SplineObject Create(this Spline spline, SplineObjectType type, SceneObject go, Vector3 position, Quaternion rotation,
        Transform? parent, bool worldPositionStays)
    {
        go.Transform.SetParent(parent ?? spline.Transform, worldPositionStays);
        var so = go.Get<SplineObject>() ?? go.Add<SplineObject>(s => s.type = type);
        so.Initalize();
        so.localSplinePosition = position;
        so.localSplineRotation = rotation;
        so.componentMode = ComponentMode.ACTIVE;
        so.MarkVersionDirty();
        so.RenderMeshInternal(false);
        return so;
    }

    /// <summary>Bends all active objects below the given one, and makes them its direct children.</summary>
    public static void CreateDeformationsForChildren(this Spline spline, SceneObject parentSceneObject, List<SplineObject> childrenResult)
    {
        var below = new List<Transform>();
        CollectBelow(parentSceneObject.Transform, below);
        foreach (var child in below)
            childrenResult.Add(
                spline.CreateDeformation(child.Object, child.LocalPosition, child.LocalRotation, parentSceneObject.Transform));
    }

    static void CollectBelow(Transform parent, List<Transform> into)
    {
        foreach (var child in parent.Children)
        {
            if (!child.Object.IsActive)
                continue;
            into.Add(child);
            CollectBelow(child, into);
        }
    }
}
