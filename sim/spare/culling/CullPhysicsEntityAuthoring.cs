namespace Streethaul.Sim.Culling;

/// <summary>Switches the object's physics off while it is out of view.</summary>
public class CullPhysicsEntityAuthoring : SceneComponent
{
    /// <summary>Whether the physics is switched on again already before the object comes into view.</summary>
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
