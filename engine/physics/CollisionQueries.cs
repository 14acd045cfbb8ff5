/*
 * Translates queries for the solver's tree and turns its answers into colliders and RayHit values.
 * Rays and sweeps put their layers and exceptions into thread-static fields, which Counts reads
 * while the solver searches. FindSolids applies the same filter to a finished list, whereas
 * FindInBall tests layers and overlap itself. Both of these share one list per thread.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>Finds what rays, moving shapes and balls hit in the physics world.</summary>
sealed class CollisionQueries(World solver)
{
    // PERF: the filter's arguments are stored here, since a closure for each call would cost memory. They are reset after the call:
    // otherwise a worker thread could keep a whole scene in memory through the body that it ignored last.
    [ThreadStatic] static int mask;
    [ThreadStatic] static Body? ignored;
    [ThreadStatic] static Collider? ignoredCollider;
    /// <summary>
    /// Created on first use, because the initializer of a thread-static field runs on one thread
    /// only.
    /// </summary>
    [ThreadStatic] static List<IDynamicTreeProxy>? near;

    static readonly DynamicTree.RayCastFilterPre rayFilter = Counts;
    static readonly DynamicTree.SweepCastFilterPre sweepFilter = Counts;
    static readonly Predicate<IDynamicTreeProxy> isOut = static proxy => !Counts(proxy);

    /// <summary>
    /// A mesh is judged by its layer alone. A shape on a body must also not belong to the ignored
    /// collider or body, nor to a body that the ignored one passes through.
    /// </summary>
    static bool Counts(IDynamicTreeProxy proxy)
    {
        if (proxy is StaticMesh mesh)
            return (mesh.LayerBit & mask) != 0;
        var shape = (ColliderShape)proxy;
        if ((shape.LayerBit & mask) == 0 || shape.Collider == ignoredCollider)
            return false;
        return ignored is null || shape.RigidBody.Tag != ignored && !ignored.PassesThrough(shape.RigidBody.Tag);
    }

    /// <summary>Excludes the markers, which aren't solid, unless the search is for markers only.</summary>
    static int Solid(int layerMask)
    {
        // A mask of all layers loses the markers, a mask of markers alone stays as it is, and 0
        // stays 0 and finds nothing.
        var solid = layerMask & ~Layers.Markers;
        return solid != 0 ? solid : layerMask;
    }

    internal static Collider ColliderOf(IDynamicTreeProxy proxy) =>
        proxy is StaticMesh mesh ? mesh.Collider : ((ColliderShape)proxy).Collider;

    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, int layerMask, Body? ignore)
    {
        mask = Solid(layerMask);
        ignored = ignore;
        var met = Raycast(from, direction, distance, out hit, rayFilter);
        ignored = null;
        return met;
    }

    /// <summary>
    /// Asks counts only about colliders that passed the layer test. It runs in the middle of the
    /// search and must not start another query, which would replace this thread's mask.
    /// </summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, int layerMask, Predicate<Collider> counts)
    {
        mask = Solid(layerMask);
        ignored = null;
        return Raycast(from, direction, distance, out hit, proxy => Counts(proxy) && counts(ColliderOf(proxy)));
    }

    bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, DynamicTree.RayCastFilterPre filter)
    {
        // The solver gets the whole way as one vector with a limit of 1, so part is a share of the
        // distance: 0.25 of 20 m is 5 m. A way of zero length counts as no hit.
        var along = direction.Normalized() * distance;
        hit = default;
        if (along == Vector3.Zero
            || !solver.DynamicTree.RayCast(from.ToJitter(), along.ToJitter(), 1, filter, null, out var met, out var normal, out var part))
            return false;
        hit = new RayHit(ColliderOf(met!), from + along * part, normal.ToVector(), distance * part);
        return true;
    }

    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit, int layerMask, Collider? ignore)
    {
        ignoredCollider = ignore;
        // The cast picks the overload for bodies, which sets the mask and clears the ignored body.
        var met = Raycast(from, direction, distance, out hit, layerMask, (Body?)null);
        ignoredCollider = null;
        return met;
    }

    /// <summary>
    /// Compares bounding boxes only, so a collider may be included although its surface lies
    /// outside the box. The list passed on is the thread's own, and the next FindSolids or
    /// FindInBall on this thread empties it.
    /// </summary>
    public NearbySolids FindSolids(Bounds box, int layerMask)
    {
        mask = Solid(layerMask);
        near ??= [];
        near.Clear();
        solver.DynamicTree.Query(near, new JBoundingBox(box.Min.ToJitter(), box.Max.ToJitter()));
        near.RemoveAll(isOut);
        return new(near);
    }

    public bool CastBox(
        Vector3 center,
        Vector3 size,
        Quaternion rotation,
        Vector3 direction,
        float distance,
        out RayHit hit,
        int layerMask,
        Body? ignore) =>
        Cast(SupportPrimitives.CreateBox((size * 0.5f).ToJitter()), center, rotation, direction, distance, out hit, layerMask, ignore);

    public bool CastBall(Vector3 center, float radius, Vector3 direction, float distance, out RayHit hit, int layerMask, Body? ignore) =>
        Cast(SupportPrimitives.CreateSphere(radius), center, Quaternion.Identity, direction, distance, out hit, layerMask, ignore);

    /// <summary>
    /// The height includes both round ends, while the solver takes half the straight part: 1.8 m
    /// with a radius of 0.3 m gives 0.9 - 0.3 = 0.6. It must be at least twice the radius.
    /// </summary>
    public bool CastCapsule(
        Vector3 center,
        float radius,
        float height,
        Vector3 direction,
        float distance,
        out RayHit hit,
        int layerMask,
        Body? ignore) =>
        Cast(
            SupportPrimitives.CreateCapsule(radius, height / 2 - radius),
            center,
            Quaternion.Identity,
            direction,
            distance,
            out hit,
            layerMask,
            ignore);

    public bool CastCylinder(
        Vector3 center,
        float radius,
        float height,
        Quaternion rotation,
        Vector3 direction,
        float distance,
        out RayHit hit,
        int layerMask,
        Body? ignore) =>
        Cast(SupportPrimitives.CreateCylinder(radius, height / 2), center, rotation, direction, distance, out hit, layerMask, ignore);

    bool Cast<T>(
        in T shape,
        Vector3 center,
        Quaternion rotation,
        Vector3 direction,
        float distance,
        out RayHit hit,
        int layerMask,
        Body? ignore)
        where T : ISupportMappable
    {
        mask = Solid(layerMask);
        ignored = ignore;
        var along = direction.Normalized() * distance;
        hit = default;
        if (along == Vector3.Zero)
            return false;
        var hasMet = solver.DynamicTree.SweepCast(shape, rotation.ToJitter(), center.ToJitter(), along.ToJitter(), 1, sweepFilter, null,
            out var met, out var point, out _, out var normal, out var part);
        ignored = null;
        if (!hasMet)
            return false;
        // Turned against the movement if necessary, so that callers get a normal that points back
        // towards the moving shape.
        var back = normal.ToVector();
        if (Vector3.Dot(back, along) > 0)
            back = -back;
        // The hit point is taken on the moving shape. The point on a large flat collider may lie metres beside it.
        hit = new RayHit(ColliderOf(met!), point.ToVector() + along * part, back, distance * part);
        return true;
    }

    /// <summary>
    /// Finds only shapes on bodies, not static meshes. A collider with several shapes is added once
    /// for each one that overlaps.
    /// </summary>
    public void FindInBall(Vector3 center, float radius, List<Collider> found, int layerMask)
    {
        found.Clear();
        layerMask = Solid(layerMask);
        near ??= [];
        near.Clear();
        var reach = new Vector3(radius);
        solver.DynamicTree.Query(near, new JBoundingBox((center - reach).ToJitter(), (center + reach).ToJitter()));
        var ball = SupportPrimitives.CreateSphere(radius);
        foreach (var proxy in near)
        {
            if (proxy is not ColliderShape { RigidBody: { } rigid } shape || (shape.LayerBit & layerMask) == 0)
                continue;
            // The query compared boxes, and a corner of the ball's box is about 1.7 radii from the
            // centre, so the exact test decides.
            if (NarrowPhase.Overlap(ball, shape, JQuaternion.Identity, rigid.Orientation, center.ToJitter(), rigid.Position))
                found.Add(shape.Collider);
        }
        // Lets go of the proxies, so that this thread's list doesn't keep them in memory.
        near.Clear();
    }
}
