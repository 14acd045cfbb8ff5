using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Objects that joined or left a spline in this frame by being moved in the scene.</summary>
sealed class ObjectArrivals(Spline spline)
{
    readonly List<SplineObject> attached = [];
    readonly List<(SplineObject Object, Detachment From)> detached = [];

    public void Attach(SplineObject so) => attached.Add(so);
    public void Detach(SplineObject so, Detachment from) => detached.Add((so, from));

    /// <summary>Bends new objects at once, so that they are never seen unbent.</summary>
    public void BendNew(SplineObjectWorker worker)
    {
        if (attached.Count == 0)
            return;
        foreach (var so in attached)
        {
            // This frame's run may have bent it already.
            if (!so.Exists() || so.splineParent != spline || so.assignedWorkerId != 0 || so.version == so.oldVersion)
                continue;
            so.SyncParentData();
            if (so.Type == SplineObjectType.DEFORMATION)
            {
                so.SyncMeshContainers();
                so.SyncInstanceMeshesFromCache();
            }
            worker.Add(so);
        }
        attached.Clear();
        worker.Complete();
    }

    /// <summary>Gives back the unbent mesh and a place in the world to objects that have no spline any more.</summary>
    public void PlaceLeft()
    {
        for (var i = detached.Count - 1; i >= 0; i--)
        {
            var (so, from) = detached[i];
            detached.RemoveAt(i);
            if (!so.Exists() || so.splineParent is not null)
                continue;
            so.assignedWorkerId = 0;
            so.SetInstanceMeshesToOriginMesh();
            if (from == Detachment.FromParent)
            {
                so.Transform.LocalPosition = so.localSplinePosition;
                so.Transform.LocalRotation = so.localSplineRotation;
            }
            else
                PlaceInWorld(so);
            if (so.Type == SplineObjectType.DEFORMATION)
                so.UpdateExternalComponents(useOriginMesh: true);
            so.SyncParentData();
        }
    }

    void PlaceInWorld(SplineObject so)
    {
        var position = so.splinePosition;
        so.Transform.Place(
            spline.SplinePositionToWorldPosition(position),
            spline.SplineRotationToWorldRotation(so.splineRotation, position.Z / spline.Length));
    }
}
