/*
 * Keeps entities and their physics bodies in step, with one system at the start of the physics
 * group and one at its end. The first takes back bodies that are no longer needed, lends bodies to
 * entities without one, and then passes on what other systems have changed. After the step, the
 * second writes the results to the entities and also to the Lent records. Those records are the
 * shared state: the next comparison with them shows which values were changed in between.
 */
using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>
/// Gives every simulated entity a scene object with a physics body from a pool, and copies changes of the entity's position and velocity to
/// the body before each step. So entities, scene objects and the player's truck collide in one physics world.
/// </summary>
[RunsIn<PhysicsSystemGroup>(OrderFirst = true)]
public sealed class BodiesFollowEntitiesSystem : EntitySystem
{
    internal sealed class Lent(Entity entity, BodyForm form, SceneObject carrier)
    {
        public readonly Entity Entity = entity;
        public readonly BodyForm Form = form;
        public readonly SceneObject Carrier = carrier;
        /// <summary>
        /// Null for a form that isn't dynamic. Both systems then skip the copying for this entity.
        /// </summary>
        public readonly Body? Body = carrier.Get<Body>();
        public bool HasJoint;
        public BallJoint? Joint;

        // The values after the last step. If the entity's values differ, a system has changed them. NaN differs from everything, so a new
        // body takes the entity's values.
        public Vector3 Position = new(float.NaN);
        public Quaternion Rotation;
        public PhysicsVelocity Velocity = new() { Linear = new(float.NaN), Angular = new(float.NaN) };
    }

    internal readonly List<Lent> Bodies = [];
    readonly List<Entity> waiting = [];
    BodyPool? pool;
    Query withoutBody = null!;

    /// <summary>
    /// Finds entities in the simulated world whose PhysicsBody still holds null. AddNewBodies fills
    /// it in, so an entity doesn't match again while it has a body.
    /// </summary>
    protected internal override void OnCreate() =>
        withoutBody = Entities.Query().All<PhysicsCollider, LocalTransform>().Valued(PhysicsWorldIndex.Simulated).Valued(new PhysicsBody());

    protected internal override void OnDestroy()
    {
        foreach (var lent in Bodies)
            if (!lent.Carrier.IsDestroyed)
                lent.Carrier.Destroy();
        Bodies.Clear();
        pool?.Clear();
    }

    protected override void OnUpdate()
    {
        if (World.Host is not { Scenes.Count: > 0 } host)
            return;
        pool ??= new BodyPool(host);
        // Returning comes first, so that carriers freed now can be lent again at once, and an
        // entity whose carrier was destroyed gets a new one before this step.
        ReturnUnusedBodies();
        AddNewBodies();
        foreach (var lent in Bodies)
        {
            if (lent.Body is { } body)
                CopyToBody(lent, body);
            if (lent.HasJoint)
                Join(lent);
        }
    }

    void ReturnUnusedBodies()
    {
        // Going backwards allows removal by swapping: the last record, which moves into the gap,
        // has already been checked. With records A, B, C and B unused, C is checked first and then
        // takes B's place.
        for (var i = Bodies.Count - 1; i >= 0; i--)
        {
            var lent = Bodies[i];
            var exists = Entities.TryRead(lent.Entity, out PhysicsWorldIndex index);
            if (exists && index == PhysicsWorldIndex.Simulated && !lent.Carrier.IsDestroyed)
                continue;
            // Null lets the entity match withoutBody again, now or when it returns to the
            // simulated world.
            if (exists)
                Entities.Write<PhysicsBody>(lent.Entity) = default;
            // The joint sits on the carrier, so it has to go before the pool can lend the carrier
            // to another entity.
            lent.Joint?.DestroyNow();
            pool!.Return(lent.Form, lent.Carrier);
            Bodies[i] = Bodies[^1];
            Bodies.RemoveAt(Bodies.Count - 1);
        }
    }

    void AddNewBodies()
    {
        withoutBody.CopyTo(waiting);
        foreach (var entity in waiting)
        {
            var form = Entities.Read<PhysicsCollider>(entity).Value;
            var carrier = pool!.Get(form);
            carrier.Get<EntityLink>()!.Entity = entity;
            Entities.Write<PhysicsBody>(entity) = new PhysicsBody(carrier);
            Bodies.Add(new Lent(entity, form, carrier) { HasJoint = Entities.Has<PhysicsJoint>(entity) });
            // OnUpdate copies poses only to carriers with a Body, so a standing one gets its place
            // here, once per loan.
            if (!form.IsDynamic)
                MoveTo(carrier.Transform, Entities.Read<LocalTransform>(entity));
        }
    }

    /// <summary>Connects the body to that of the other entity, and does so anew when the other entity has got another body.</summary>
    void Join(Lent lent)
    {
        var joint = Entities.Read<PhysicsJoint>(lent.Entity);
        // This is null while the other entity has no body. The old joint is then removed, and a
        // later update builds a new one when a body is there.
        var other = Entities.TryRead(joint.ConnectedEntity, out PhysicsBody connected) ? connected.Value?.Get<Body>() : null;
        if (lent.Joint?.ConnectedBody == other)
            return;
        lent.Joint?.DestroyNow();
        lent.Joint = other is null ? null : joint.Build(lent.Carrier, other);
    }

    static void MoveTo(Transform transform, in LocalTransform pose) => transform.Place(pose.Position, pose.Rotation);

    void CopyToBody(Lent lent, Body body)
    {
        ref readonly var pose = ref Entities.Read<LocalTransform>(lent.Entity);
        // After a step the record equals the entity's pose, so a body that no system has moved
        // isn't placed again.
        if (pose.Position != lent.Position || pose.Rotation != lent.Rotation)
        {
            body.Place(pose.Position, pose.Rotation);
            lent.Position = pose.Position;
            lent.Rotation = pose.Rotation;
        }
        // The record isn't updated here, since EntitiesFollowBodiesSystem overwrites it after the
        // step.
        ref readonly var velocity = ref Entities.Read<PhysicsVelocity>(lent.Entity);
        if (velocity.Linear != lent.Velocity.Linear)
            body.Velocity = velocity.Linear;
        // The component holds the spin about the body's own axes, but the body wants it about the
        // world's. For a body turned 90 degrees about Y, (1, 0, 0) becomes (0, 0, -1).
        if (velocity.Angular != lent.Velocity.Angular)
            body.AngularVelocity = Vector3.Transform(velocity.Angular, pose.Rotation);
        // The fallback matters for a body from the pool, which may still have the factor of its
        // previous entity. The same goes for the frozen axes below.
        var gravity = Entities.TryRead(lent.Entity, out PhysicsGravityFactor factor) ? factor.Value : 1;
        if (body.GravityFactor != gravity)
            body.GravityFactor = gravity;
        var frozen = Entities.TryRead(lent.Entity, out PhysicsMass mass) ? mass.Frozen : FrozenAxes.None;
        if (body.Frozen != frozen)
            body.Frozen = frozen;
        if (!Entities.TryRead(lent.Entity, out PhysicsDamping damping))
            return;
        if (body.LinearDamping != damping.Linear)
            body.LinearDamping = damping.Linear;
        if (body.AngularDamping != damping.Angular)
            body.AngularDamping = damping.Angular;
    }
}

/// <summary>Copies the positions and velocities of the bodies to their entities after each step.</summary>
[RunsIn<PhysicsSystemGroup>(OrderLast = true)]
public sealed class EntitiesFollowBodiesSystem : EntitySystem
{
    BodiesFollowEntitiesSystem leading = null!;

    protected internal override void OnCreate() => leading = World.GetOrCreate<BodiesFollowEntitiesSystem>();

    protected override void OnUpdate()
    {
        foreach (var lent in leading.Bodies)
        {
            // During the step, a body or an entity may have been destroyed. ReturnUnusedBodies
            // clears up such records in the next update.
            if (lent.Body is not { IsDestroyed: false } body || !Entities.Exists(lent.Entity))
                continue;
            ref var pose = ref Entities.Write<LocalTransform>(lent.Entity);
            // Entity and record get the same value, so the physics' own movement doesn't look like
            // a change by a system.
            pose.Position = lent.Position = body.Position;
            pose.Rotation = lent.Rotation = body.Rotation;
            lent.Velocity.Linear = body.Velocity;
            // The inverse rotation turns the spin from the world's axes back to the body's own,
            // undoing the conversion in CopyToBody.
            lent.Velocity.Angular = Vector3.Transform(body.AngularVelocity, Quaternion.Inverse(body.Rotation));
            Entities.Write<PhysicsVelocity>(lent.Entity) = lent.Velocity;
        }
    }
}
