/*
 * Gathers the contacts of the simulated cars, except those with the ground, and then handles them
 * one by one. A contact that is hard enough goes through the dictionary that
 * CarContactCollectorSystem owns and clears of old entries, so that a pair that keeps touching
 * sounds once. If the other body is a car too, HitSides finds the sides that were hit, and both
 * cars record the collision however weak it was, after which each may become idle.
 */
using System.Runtime.InteropServices;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Plays the sound of crashes, and stops cars that hit each other.</summary>
[CreatedOnRequest]
[RunsIn<PhysicsTriggerGroup>]
public sealed class TrafficCollisionEventSystem : EndSimulationSystemBase
{
    /// <summary>The smallest impulse that is audible, in newton seconds.</summary>
    const float LeastImpulse = 200;

    /// <summary>The impulse from which on a crash has its full volume.</summary>
    const float LoudestImpulse = 1000;

    const float MinVolume = 0.1f;

    readonly record struct Touch(Entity Car, Contact Contact);

    readonly List<Touch> touches = [];
    readonly List<Contact> found = [];
    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query().All<CarCollisionComponent, PhysicsBody>().Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        CollectTouches(PhysicsWorld.Of(World.Host!));
        foreach (var (car, contact) in touches)
            Handle(car, contact);
    }

    void CollectTouches(PhysicsWorld physics)
    {
        touches.Clear();
        foreach (var chunk in cars)
        {
            var bodies = chunk.Read<PhysicsBody>();
            foreach (var i in chunk)
            {
                if (bodies[i].Value?.Get<Body>() is not { } body)
                    continue;
                physics.FindTouching(body, found);
                foreach (var contact in found)
                    if (contact.Other.Object.Layer != Layers.Ground)
                        touches.Add(new Touch(chunk.Entities[i], contact));
            }
        }
    }

    void Handle(Entity car, in Contact contact)
    {
        var other = ColliderLink.EntityOf(contact.Other);
        var isCar = Entities.Has<CarCollisionComponent>(other);
        if (isCar && other.Index < car.Index)
            return; // The other car has reported this contact.
        var now = (float)World.Time.ElapsedTime;
        if (contact.Impulse >= LeastImpulse)
            PlaySound(new EntityPair(car, other), contact, now);
        if (!isCar)
            return;
        var config = Entities.Singleton<TrafficCollisionConfigReference>().Config;
        var (side, otherSide) = HitSides.Of(Entities.Read<LocalTransform>(car), Entities.Read<LocalTransform>(other), config);
        // Both cars are written here because the other car's own report is dropped above. The
        // sides are swapped so that each car stores its own side as the source.
        AddCollision(car, other, side, otherSide, config, now);
        AddCollision(other, car, otherSide, side, config, now);
    }

    void PlaySound(EntityPair pair, in Contact contact, float now)
    {
        var contacts = Entities.Singleton<CarContactCollectorSystem.Singleton>().ContactHashMap;
        // The reference points into the dictionary, so nothing may be added or removed while it is
        // in use. The time is renewed for a known pair too: hard contacts at 0, 0.08 and 0.16 s
        // are one crash, as no gap reaches CollisionFrequency.
        ref var known = ref CollectionsMarshal.GetValueRefOrAddDefault(contacts, pair, out var isKnown);
        known.ActivateTime = now;
        if (isKnown)
            return;
        known.Position = contact.Point;
        known.Impulse = contact.Impulse;
        // The volume grows with the impulse: 500 gives 0.5, and 1000 or more gives 1.
        if (Entities.HasSingleton<CarSoundCommonConfigReference>() && Entities.HasSingleton<SoundEventPlaybackSystem.Singleton>())
            Entities.Singleton<SoundEventPlaybackSystem.Singleton>().PlayOneShot(
                Entities.Singleton<CarSoundCommonConfigReference>().Config.CollisionSoundId,
                contact.Point,
                Math.Clamp(contact.Impulse / LoudestImpulse, MinVolume, 1));
    }

    void AddCollision(
        Entity car,
        Entity other,
        TrafficCollisionDirectionType side,
        TrafficCollisionDirectionType otherSide,
        TrafficCollisionConfig config,
        float now)
    {
        ref var collision = ref Entities.Write<CarCollisionComponent>(car);
        // Further contacts with the same car keep the sides and the time of the first one. Contact
        // with a different car overwrites them.
        if (collision.LastCollisionEntity != other)
        {
            collision.LastCollisionEntity = other;
            collision.SourceCollisionDirectionType = side;
            collision.TargetCollisionDirectionType = otherSide;
            collision.CollisionTime = now;
        }
        collision.LastCollisionEventTime = now;
        // The collision is recorded even if the car doesn't stop. If IgnoreCollisionDuration were
        // 2 and LastIdleTime 10, a contact at 11 s would let the car drive on, and one at 12 s
        // could stop it.
        if (!Entities.Has<TrafficStateComponent>(car)
            || Entities.Has<TrafficAreaAlignedTag>(car)
            || now - collision.LastIdleTime < config.IgnoreCollisionDuration)
            return;
        ref var state = ref Entities.Write<TrafficStateComponent>(car);
        if (!state.IsIdle)
            state.AddIdleState<TrafficCollidedTag>(GetCommandBuffer(), car, TrafficIdleState.Collided);
    }
}
