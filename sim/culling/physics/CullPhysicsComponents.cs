namespace Streethaul.Sim.Culling;

/// <summary>The entity's body leaves the physics while nobody can see it.</summary>
public struct CullPhysicsTag;

/// <summary>The body is parked like all others, but brought back by a system of its owner.</summary>
public struct CustomCullPhysicsTag;

/// <summary>Keeps a vehicle's body in the physics, wherever it is.</summary>
public struct IgnoreCullPhysicsTag;

/// <summary>Asks baking for the body's cull components.</summary>
[BakingOnly]
public struct BakingStaticPhysicsData
{
    public bool PreinitEnabling;
}

/// <summary>Lets the physics forget the object's body while nobody can see it.</summary>
public class CullPhysicsEntityAuthoring : SceneComponent
{
    /// <summary>Bring the body back before it comes into view.</summary>
    public bool preinitEnabling;

    public bool PreinitEnabling { get => preinitEnabling; set => preinitEnabling = value; }
}

sealed class CullPhysicsEntityAuthoringBaker : Baker<CullPhysicsEntityAuthoring>
{
    protected override void Bake(CullPhysicsEntityAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent(entity, new CullPhysicsTag());
        AddComponent(entity, new BakingStaticPhysicsData { PreinitEnabling = authored.preinitEnabling });
        if (authored.Object.Get<Body>() is null)
            AddStandingBody(entity, authored.Object);
    }

    void AddStandingBody(Entity entity, SceneObject authored)
    {
        AddComponent<Static>(entity);
        AddComponent(entity, new PhysicsCollider(BodyForm.Standing(authored)));
        AddComponent(entity, PhysicsWorldIndex.Simulated);
        AddComponent<PhysicsBody>(entity);
    }
}
