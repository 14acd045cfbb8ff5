/*
 * Turns an authored body into entity components, with one BodyForm supplying both the collider and
 * the box from which the inertia is computed.
 */
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Gives the entity of an authored body the components for physics.</summary>
sealed class BodyBaker : Baker<Body>
{
    protected override void Bake(Body authored)
    {
        var entity = GetEntity();
        var form = BodyForm.Of(authored);
        AddComponent(entity, new PhysicsCollider(form));
        AddComponent(entity, PhysicsWorldIndex.Simulated);
        // It holds null at first, and that makes BodiesFollowEntitiesSystem lend the entity a
        // body.
        AddComponent<PhysicsBody>(entity);
        AddComponent<PhysicsVelocity>(entity);
        AddComponent<PoseBefore>(entity);
        AddComponent(entity, PhysicsMass.OfBox(form.Bounds.Size, authored.Mass, authored.CenterOfMass));
        AddComponent(entity, new PhysicsDamping { Linear = authored.LinearDamping, Angular = authored.AngularDamping });
        // CopyToBody takes a missing factor as 1.
        if (authored.GravityFactor != 1)
            AddComponent(entity, new PhysicsGravityFactor { Value = authored.GravityFactor });
    }
}
