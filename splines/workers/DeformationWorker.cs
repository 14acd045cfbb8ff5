/*
 * Bends meshes by copying their original vertices into flat arrays, running one job over them and
 * writing each slice back to its instance mesh. Add records an object with its transform and mesh
 * count, then the base class calls Schedule, Write and ReleaseObjects in that order. Schedule and
 * Write walk objects and meshes in the same order, so a running vertex offset identifies each
 * mesh's slice. Results reach an object only while its assignedWorkerId still equals the parent
 * worker's id.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Bends the meshes of several objects in one job.</summary>
sealed class DeformationWorker(SplineObjectWorker parentWorker, Spline spline) : BaseWorker(spline)
{
    /// <summary>
    /// Checked only after an object is added, so a batch can exceed it: 29000 collected vertices
    /// plus an object with 5000 give 34000, and only then is the state FULL.
    /// </summary>
    const int MAX_VERTICES = 30000;

    /// <summary>A mesh that must be bent.</summary>
    readonly record struct MeshSnapshot(MeshContainer Container, Mesh Mesh, OriginData Origin);

    /// <summary>The state of an object when it was added, and the number of its meshes.</summary>
    readonly record struct ObjectSnapshot(SplineObject Object, Vector3 Position, Quaternion Rotation, int MeshCount);

    readonly DeformJob job = new(spline.cache);
    readonly List<ObjectSnapshot> objects = [];
    readonly List<MeshSnapshot> meshes = [];
    int totalVertices;

    public override int GetWorkCount => objects.Count;
    public int VertexCount => totalVertices;

    // ---- collecting objects ----

    public void Add(SplineObject so)
    {
        so.AdjustAutoResolution();
        var count = 0;
        Mesh? first = null;
        foreach (var container in so.meshContainers)
        {
            // A collider with the same original mesh as the renderer uses the renderer's bent mesh.
            if (HandleCachedResources.FetchInstanceMesh(container) is not { } mesh || mesh == first || mesh.Positions.Length == 0)
                continue;
            first ??= mesh;
            meshes.Add(new MeshSnapshot(container, mesh, MeshCache.Of(so.Host).FetchOrigin(container)));
            // Counts the original's vertices, because CopyIn and Write advance their offsets by
            // the same number.
            totalVertices += meshes[^1].Origin.Vertices.Length;
            count++;
        }
        // An object is recorded even if its count is 0, so that Write still sets its transform.
        objects.Add(new ObjectSnapshot(so, so.localSplinePosition, so.localSplineRotation, count));
        so.assignedWorkerId = parentWorker.Id;
        State = totalVertices > MAX_VERTICES ? WorkerState.FULL : WorkerState.NOT_EMPTY;
    }

    protected override JobRun? Schedule(bool isWaitedFor)
    {
        // Without a job, Complete still calls Write, which then only places the objects.
        if (totalVertices == 0)
            return null;
        Grow();
        var vertex = 0;
        var mesh = 0;
        for (var i = 0; i < objects.Count; i++)
        {
            var hasTangents = false;
            // The mesh index runs on across objects. With mesh counts 2, 0 and 1, the objects take
            // meshes 0 and 1, none, and mesh 2.
            for (var last = mesh + objects[i].MeshCount; mesh < last; mesh++)
            {
                vertex = CopyIn(meshes[mesh].Origin, vertex);
                hasTangents |= meshes[mesh].Origin.Tangents.Length > 0;
            }
            // After the inner loop, vertex is the exclusive end of the object's vertices. Objects
            // with 100 and 50 vertices get the ends 100 and 150, so each starts where the previous
            // one ends.
            FillData(objects[i].Object, ref job.Objects[i], vertex);
            // FillData has just overwritten SkipTangents, so nothing carries over from an earlier
            // run.
            job.Objects[i].SkipTangents |= !hasTangents;
        }
        job.ObjectCount = objects.Count;
        job.Loop = Spline.Loop;
        return JobRun.Start(job.Execute, totalVertices, isWaitedFor);
    }

    /// <summary>
    /// The arrays are kept between runs and replaced only when too short, so they can be longer
    /// than the batch. Their old contents needn't be copied, because Schedule fills them again.
    /// </summary>
    void Grow()
    {
        if (job.Vertices.Length < totalVertices)
        {
            job.Vertices = new Vector3[totalVertices];
            job.Normals = new Vector3[totalVertices];
            job.Tangents = new Vector4[totalVertices];
        }
        if (job.Objects.Length < objects.Count)
            job.Objects = new DeformedObjectData[objects.Count];
    }

    int CopyIn(OriginData origin, int vertex)
    {
        origin.Vertices.CopyTo(job.Vertices, vertex);
        origin.Normals.CopyTo(job.Normals, vertex);
        origin.Tangents.CopyTo(job.Tangents, vertex);
        return vertex + origin.Vertices.Length;
    }

    static void FillData(SplineObject so, ref DeformedObjectData o, int end)
    {
        o.SetMatrix(SplineObjectUtility.GetCombinedParentMatrixs(so, false));
        o.End = end;
        o.IsMirrored = so.MirrorDeformation;
        o.AlignToEnd = so.AlignToEnd;
        o.SkipTangents = so.SkipTangents;
        o.NormalType = so.NormalType;
        // The elements are reused, so default must be assigned to clear the snap data of an
        // earlier batch.
        o.Snap = so.SnapSettings.snapMode == SnapMode.NONE ? default : so.CalculateSnapData();
    }

    // ---- applying the results ----

    protected override void Write()
    {
        var vertex = 0;
        var mesh = 0;
        for (var i = 0; i < objects.Count; i++)
        {
            var (so, position, rotation, meshCount) = objects[i];
            // An object may have been destroyed or assigned to another worker since Add. Its
            // results are then dropped.
            var isHeld = so.Exists() && so.assignedWorkerId == parentWorker.Id;
            if (isHeld)
            {
                so.Transform.LocalPosition = position;
                so.Transform.LocalRotation = rotation;
            }
            for (var last = mesh + meshCount; mesh < last; mesh++)
            {
                // The offset must advance even for an object that is skipped, or later meshes
                // would get the wrong vertices. The start is read before the addition: offset 100
                // and 50 vertices give 100..150.
                var bent = new Range(vertex, vertex += meshes[mesh].Origin.Vertices.Length);
                if (isHeld)
                    Write(so, job.Objects[i], meshes[mesh], bent);
            }
        }
    }

    void Write(SplineObject so, in DeformedObjectData o, in MeshSnapshot snapshot, Range bent)
    {
        var (container, mesh, origin) = snapshot;
        var vertices = job.Vertices.AsSpan(bent);
        // Must come before the copy and the bounds, which both read this span.
        if (so.ProjectToSurface)
            SurfaceProjection.Apply(so, o, vertices, origin.Heights);
        vertices.CopyTo(mesh.Positions);
        if (container.GetInstanceMesh() != mesh)
            AssignMesh(so, container, mesh);
        WriteNormals(so, mesh, bent);
        mesh.Bounds = Bounds.Around(vertices);
        mesh.Changed();
        // The physics update a collider only when its mesh is assigned again.
        if (container.MeshComponentIsMeshHolder)
            ShareWithColliders(so, container, mesh);
        else
            container.SetInstanceMesh(mesh);
    }

    /// <summary>
    /// If the resolution has changed, the component gets another copy of the mesh, to which the object's settings must be applied first.
    /// </summary>
    static void AssignMesh(SplineObject so, MeshContainer container, Mesh mesh)
    {
        container.SetInstanceMesh(mesh);
        so.PrepareForBending();
    }

    void WriteNormals(SplineObject so, Mesh mesh, Range bent)
    {
        if (so.NormalType == NormalType.DO_NOT_CALCULATE)
            return;
        if (so.NormalType is NormalType.SPLINE_SPACE or NormalType.CYLINDER_BASED)
        {
            // A mesh without normals has no room for the results, and its tangents are left alone
            // too.
            if (mesh.Normals.Length == 0)
                return;
            job.Normals.AsSpan(bent).CopyTo(mesh.Normals);
            if (!so.SkipTangents && mesh.Tangents.Length > 0)
                job.Tangents.AsSpan(bent).CopyTo(mesh.Tangents);
            return;
        }
        // Uses the mesh's own positions, so the bent vertices must already have been copied into
        // it.
        mesh.RecalculateNormals();
        if (!so.SkipTangents)
            mesh.RecalculateTangents();
    }

    /// <summary>
    /// Another container gets the mesh only if its original mesh and both resolution settings
    /// match. One without an original mesh never matches.
    /// </summary>
    static void ShareWithColliders(SplineObject so, MeshContainer from, Mesh mesh)
    {
        for (var i = 1; i < so.meshContainers.Count; i++)
        {
            var other = so.meshContainers[i];
            if (other != from && other.originMesh is not null && other.originMesh == from.originMesh
                && other.Resolution == from.Resolution && other.OnlyZResolution == from.OnlyZResolution)
                other.SetInstanceMesh(mesh);
        }
    }

    /// <summary>
    /// An object that now belongs to another worker must keep that assignment, so it is only
    /// dropped from the lists.
    /// </summary>
    protected override void ReleaseObjects()
    {
        foreach (var snapshot in objects)
            if (snapshot.Object.Exists() && snapshot.Object.assignedWorkerId == parentWorker.Id)
                ReleaseObject(snapshot.Object);
        objects.Clear();
        meshes.Clear();
        totalVertices = 0;
    }
}
