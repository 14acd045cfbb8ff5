/*
 * Asks the physics what touches each simulated pedestrian body and writes contacts with cars into
 * CollisionComponent. It only begins or refreshes contacts: PhysicsCollisionStateSystem ends them
 * once 0.3 seconds have passed without a refresh, and ReactionCollisionSystem turns strong ones
 * into damage.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Records which cars hit pedestrians that have a physics body.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsTriggerGroup>]
public sealed class PhysicsCollisionEventSystem : EntitySystem
{
    readonly List<Contact> found = [];
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query().All<PhysicsBody>().Present<CollisionComponent, HasCollisionTag>().Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in people)
        {
            var bodies = chunk.Read<PhysicsBody>();
            var collisions = chunk.Write<CollisionComponent>();
            var hasCollision = chunk.Enabled<HasCollisionTag>();
            foreach (var i in chunk)
            {
                if (bodies[i].Value?.Get<Body>() is not { } body)
                    continue;
                PhysicsWorld.Of(World.Host!).FindTouching(body, found);
                // If several cars touch him, each overwrites the one before, so the last in the
                // list counts.
                foreach (var contact in found)
                {
                    var car = ColliderLink.EntityOf(contact.Other);
                    if (!Entities.Has<CarCollisionComponent>(car))
                        continue;
                    hasCollision[i] = true;
                    Note(ref collisions[i], contact, Entities.Read<LocalTransform>(car).Position, now);
                }
            }
        }
    }

    static void Note(ref CollisionComponent collision, in Contact contact, Vector3 car, float now)
    {
        collision.CollidablePosition = car;
        collision.Position = contact.Point;
        // ReactionCollisionSystem takes the length of this vector as the strength of the hit and
        // its direction as the hit direction.
        collision.Force = contact.Normal * contact.Impulse;
        collision.LastCollisionTimestamp = now;
        // Zero means that no contact is under way. Refreshes keep the first time, so a contact
        // seen from 10 to 10.5 seconds has a CollideTime of 0.5.
        if (collision.FirstCollisionTime == 0)
            collision.FirstCollisionTime = now;
    }
}
