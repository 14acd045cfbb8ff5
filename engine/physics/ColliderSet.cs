/*
 * Collects changed colliders in a queue, and ApplyChanges then replaces the entry of each one
 * according to its kind. A mesh that isn't prepared gets a MeshInWork as its entry until Finish
 * puts the built mesh there. Colliders that aren't parts of a body are also listed in standing,
 * which QueueMoved and Shift go through.
 */
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Adds colliders to the physics world and removes them, always between two steps.</summary>
sealed class ColliderSet(PhysicsWorld physics)
{
    readonly List<Collider> queue = [], standing = [];
    readonly List<MeshInWork> meshesInWork = [];

    public void Queue(Collider collider)
    {
        if (collider.IsQueued)
            return;
        collider.IsQueued = true;
        queue.Add(collider);
    }

    public void Remove(Collider collider)
    {
        collider.Entry?.Remove();
        collider.Entry = null;
        if (collider.StandingIndex < 0)
            return;
        // The last collider fills the gap, so nothing else has to move: removing A from A, B, C
        // leaves C, B. The index is set to -1 at the end because the removed collider may itself
        // be the last.
        standing[^1].StandingIndex = collider.StandingIndex;
        standing[collider.StandingIndex] = standing[^1];
        standing.RemoveAt(standing.Count - 1);
        collider.StandingIndex = -1;
    }

    public void ApplyChanges(bool waitForMeshes)
    {
        for (var i = 0; i < queue.Count; i++)
            Rebuild(queue[i]);
        queue.Clear();
        // Runs backwards because Finish removes the item at its index.
        for (var i = meshesInWork.Count - 1; i >= 0; i--)
            if (waitForMeshes || meshesInWork[i].IsReady(physics.StepCount))
                Finish(i);
    }

    void Rebuild(Collider collider)
    {
        // Cleared first, so that a change during the rebuild can queue the collider again.
        collider.IsQueued = false;
        if (collider.Entry is not null)
            Remove(collider);
        if (collider.IsDestroyed || !collider.IsOn || !collider.Object.IsActiveInHierarchy)
            return;
        collider.Entry = MakeEntry(collider);
        collider.SeenVersion = collider.Transform.Version;
        if (collider.Entry is null or BodyPart)
            return;
        collider.StandingIndex = standing.Count;
        standing.Add(collider);
    }

    IColliderEntry? MakeEntry(Collider collider)
    {
        // Triggers come first, so one below a body never becomes a part of it.
        if (collider.IsTrigger)
            return physics.Triggers.Add(collider);
        if (collider.Body is { } body)
            return new BodyPart(body);
        if (collider is MeshCollider { IsConvex: false } mesh)
            return StartMesh(mesh);
        return StandingShape.TryMake(physics.Solver, collider);
    }

    // ---- meshes ----

    IColliderEntry? StartMesh(MeshCollider collider)
    {
        var world = collider.Transform.World;
        var offset = world.Translation;
        // The mesh is built round the origin and placed by its offset. Prepared data therefore
        // fits at any position, but only without rotation or scale.
        world.Translation = Vector3.Zero;
        if (collider.Prepared is { } prepared && world.IsIdentity)
            return prepared.TriangleCount > 0 ? new StaticMesh(physics.Solver, collider, prepared, offset) : null;
        if (collider.Mesh is not { Triangles.Length: > 0 } mesh)
            return null;
        var work = new MeshInWork(collider, mesh, world, physics.StepCount);
        meshesInWork.Add(work);
        return work;
    }

    void Finish(int index)
    {
        var work = meshesInWork[index];
        meshesInWork.RemoveAt(index);
        if (work.IsDropped)
            return;
        var built = work.Take();
        // Reads the position now, since the object may have been shifted during the work.
        work.Collider.Entry = built.TriangleCount > 0
            ? new StaticMesh(physics.Solver, work.Collider, built, work.Collider.Transform.Position)
            : null;
    }

    // ---- objects moved by other code ----

    public void QueueMoved()
    {
        foreach (var collider in standing)
            if (collider.SeenVersion != collider.Transform.Version)
                Queue(collider);
    }

    public void Shift(Vector3 offset)
    {
        foreach (var collider in standing)
        {
            collider.Entry?.Shift(offset);
            // Keeps QueueMoved from rebuilding what was just shifted, provided that the transforms
            // were shifted before.
            collider.SeenVersion = collider.Transform.Version;
        }
    }
}
