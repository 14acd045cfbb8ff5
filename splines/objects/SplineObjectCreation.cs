using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Puts scene objects on a spline.</summary>
public static class SplineObjectCreation
{
    /// <summary>
    /// Bends the object's meshes along the spline. Position and rotation are those of its origin in spline space: x metres
    /// to the right, y up and z along the spline. It stays hidden until it is bent.
    /// </summary>
    /// <param name="parent">None hangs the object under the spline.</param>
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

    /// <summary>Places the object on the spline as it is.</summary>
    public static SplineObject CreateFollower(
        this Spline spline,
        SceneObject go,
        Vector3 localSplinePosition,
        Quaternion localSplineRotation,
        Transform? parent = null,
        bool worldPositionStays = true) =>
        spline.Create(SplineObjectType.FOLLOWER, go, localSplinePosition, localSplineRotation, parent, worldPositionStays);

    static SplineObject Create(this Spline spline, SplineObjectType type, SceneObject go, Vector3 place, Quaternion turn,
        Transform? parent, bool worldPositionStays)
    {
        go.Transform.SetParent(parent ?? spline.Transform, worldPositionStays);
        var so = go.Get<SplineObject>() ?? go.Add<SplineObject>(s => s.type = type);
        so.Initalize();
        so.localSplinePosition = place;
        so.localSplineRotation = turn;
        so.componentMode = ComponentMode.ACTIVE;
        so.MarkVersionDirty();
        so.RenderMeshInternal(false);
        return so;
    }

    /// <summary>Bends everything below an object as well; all of it moves directly under that object.</summary>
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
