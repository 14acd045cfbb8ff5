/*
 * Turns the spline positions and rotations of collected objects into local transforms. Schedule
 * copies the inputs to job.Objects, the job leaves its results in the same elements, and Write
 * reads them back by index, so the order of objects must not change in between. Where an object
 * asks for it, Write first projects the result onto a surface.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Computes the positions of objects that follow a spline without being bent.</summary>
sealed class FollowerWorker(SplineObjectWorker parentWorker, Spline spline) : BaseWorker(spline)
{
    readonly FollowerJob job = new(spline.cache);
    readonly List<SplineObject> objects = [];

    public override int GetWorkCount => objects.Count;

    public void Add(SplineObject so)
    {
        so.assignedWorkerId = parentWorker.Id;
        objects.Add(so);
        State = WorkerState.NOT_EMPTY;
    }

    protected override JobRun Schedule(bool isWaitedFor)
    {
        if (job.Objects.Length < objects.Count)
            job.Objects = new FollowerData[objects.Count];
        // The inputs are read here and not in Add, so changes made between Add and the start still
        // count.
        for (var i = 0; i < objects.Count; i++)
            FillData(objects[i], ref job.Objects[i]);
        job.Loop = Spline.Loop;
        return JobRun.Start(job.Execute, objects.Count, isWaitedFor);
    }

    static void FillData(SplineObject so, ref FollowerData o)
    {
        // The matrix starts at the parent, because the object's own position and rotation are
        // passed separately.
        o.SetParentMatrix(SplineObjectUtility.GetCombinedParentMatrixs(so.soParent, false));
        o.ParentRotation = SplineObjectUtility.GetCombinedParentRotations(so.soParent);
        o.SplinePosition = so.localSplinePosition;
        o.SplineRotation = so.localSplineRotation;
        o.AlignToEnd = so.AlignToEnd;
        o.RotationMode = so.RotationMode;
        o.Lock = so.LockPosition;
    }

    protected override void Write()
    {
        for (var i = 0; i < objects.Count; i++)
        {
            var so = objects[i];
            if (!so.Exists() || so.assignedWorkerId != parentWorker.Id)
                continue;
            var position = job.Objects[i].Position;
            var rotation = job.Objects[i].Rotation;
            if (so.ProjectToSurface || so.RotationMode == RotationMode.FOLLOW_PROJECTION)
                Project(so, ref position, ref rotation);
            so.Transform.LocalPosition = position;
            so.Transform.LocalRotation = rotation;
        }
    }

    /// <summary>
    /// Casts a ray from the computed position against the spline's up direction. If it hits
    /// nothing, position and rotation stay as the job computed them.
    /// </summary>
    void Project(SplineObject so, ref Vector3 position, ref Quaternion rotation)
    {
        const float farthest = 10000;
        var parent = so.Transform.Parent!;
        if (!PhysicsWorld.Of(so.Host)
            .Raycast(parent.ToWorld(position), -Spline.Transform.Up, farthest, out var hit, so.ProjectToSurfaceMask))
            return;
        // Keeps the object's height above the surface: a hit at local height 5 and a
        // splinePosition.Y of 2 give 7.
        if (so.ProjectToSurface)
            position = parent.ToLocal(hit.Point) + new Vector3(0, so.splinePosition.Y, 0);
        if (so.RotationMode != RotationMode.FOLLOW_PROJECTION)
            return;
        var splineRotation = Spline.Transform.Rotation;
        var forward = Vector3.Transform(Vector3.UnitZ, splineRotation * rotation);
        // Removes the part along the normal, so that forward lies in the surface. If forward is
        // parallel to the normal, no direction is left and the rotation is kept.
        forward = (forward - hit.Normal * Vector3.Dot(forward, hit.Normal)).Normalized();
        // Look works with world directions here, so the inverse brings the result back to the
        // spline's space.
        if (forward != Vector3.Zero)
            rotation = Quaternion.Inverse(splineRotation) * Rotations.Look(forward, hit.Normal);
    }

    protected override void ReleaseObjects()
    {
        foreach (var so in objects)
            if (so.Exists() && so.assignedWorkerId == parentWorker.Id)
                ReleaseObject(so);
        objects.Clear();
    }
}
