using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Handles objects that were added to a spline or removed from it in this frame, because their parent in the scene has changed.
/// </summary>
sealed class ParentChanges(Spline spline)
{
    readonly List<SplineObject> attached = [];
    readonly List<(SplineObject Object, Detachment From)> detached = [];

    public void Attach(SplineObject so) => attached.Add(so);
    public void Detach(SplineObject so, Detachment from) => detached.Add((so, from));

    /// <summary>Bends new objects immediately, so that they are never visible in their original shape.</summary>
    public void BendAdded(SplineObjectWorker worker)
    {
        if (attached.Count == 0)
            return;
        foreach (var so in attached)
        {
            // The job of this frame may have bent the object already.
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

    /// <summary>Restores the original mesh of objects that are no longer on a spline, and sets their position in the world.</summary>
    public void RestoreRemoved()
    {
        for (var i = detached.Count - 1; i >= 0; i--)
        {
            var (so, from) = detached[i];
            detached.RemoveAt(i);
            if (!so.Exists() || so.splineParent is not null)
                continue;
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
