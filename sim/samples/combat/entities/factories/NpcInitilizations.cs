namespace Streethaul.Sim.Samples;

/// <summary>Creates the entity for one kind of character, and links it to the scene object that shows it.</summary>
public interface ICustomEntityNpcInitilization
{
    Entity Spawn(Transform npc);
}

public abstract class EntityNpcInitilizationBase(EntityManager entityManager) : ICustomEntityNpcInitilization
{
    protected EntityManager EntityManager => entityManager;

    public virtual Entity Spawn(Transform npc) => Entity.Null;

    /// <summary>Links the scene object to the entity, which it follows from then on.</summary>
    protected virtual void BindTransformToEntity(Entity entity, Transform npc)
    {
        HybridEntityUtils.SetEntity(entityManager, npc.Object, entity, enableComponent: true);
        entityManager.Write<AnimatorRef>(entity) = new AnimatorRef { Value = npc.Object.Get<Animator>() };
    }

    /// <summary>Returns Entity.Null if the scene has no such template, or several.</summary>
    protected Entity FindTemplate<TKind>()
    {
        var found = entityManager.Query().Present<NpcTemplateComponent, TKind>().ToArray();
        return found.Length == 1 ? entityManager.Read<NpcTemplateComponent>(found[0]).TemplateEntity : Entity.Null;
    }

    protected Entity Spawn(Entity template, Transform npc, FactionType faction)
    {
        if (template == Entity.Null)
            return Entity.Null;
        var entity = entityManager.Instantiate(template);
        entityManager.Write<FactionTypeComponent>(entity).Value = faction;
        if (npc.Object.Get<NpcWeaponHolder>() is { } weapons)
            weapons.FactionType = faction;
        BindTransformToEntity(entity, npc);
        return entity;
    }
}

/// <summary>
/// Creates the entity of the player's own character. It has no components for targets and navigation, because only the player controls it.
/// </summary>
public sealed class PlayerNpcInitilization : EntityNpcInitilizationBase
{
    const int Health = 999; // the maximum; the health with which the player starts is set later

    readonly Entity templateEntity;

    public PlayerNpcInitilization(EntityManager entityManager) : base(entityManager)
    {
        templateEntity = FindTemplate<PlayerNpcTemplateTag>();
        entityManager.TryToRemoveComponent<NpcTargetComponent>(templateEntity);
        entityManager.TryToRemoveComponent<NpcNavAgentComponent>(templateEntity);
        entityManager.TryToRemoveComponent<Npc.NavAgentSteeringComponent>(templateEntity);
        entityManager.TryToRemoveComponent<Npc.NavAgentComponent>(templateEntity);
    }

    public override Entity Spawn(Transform npc)
    {
        var entity = Spawn(templateEntity, npc, FactionType.Player);
        if (entity == Entity.Null)
            return entity;
        EntityManager.Write<HealthComponent>(entity) = new HealthComponent(Health);
        EntityManager.Write<Npc.NpcTypeComponent>(entity).Type = Npc.NpcType.Player;
        return entity;
    }
}

public sealed class PlayerMobNpcInitilization : EntityNpcInitilizationBase
{
    readonly Entity templateEntity;

    public PlayerMobNpcInitilization(EntityManager entityManager) : base(entityManager) =>
        templateEntity = FindTemplate<PlayerMobNpcTemplateTag>();

    public override Entity Spawn(Transform npc) => Spawn(templateEntity, npc, FactionType.Player);
}

public sealed class PoliceEntityNpcInitilization : EntityNpcInitilizationBase
{
    readonly Entity templateEntity;

    public PoliceEntityNpcInitilization(EntityManager entityManager) : base(entityManager) =>
        templateEntity = FindTemplate<PoliceNpcTemplateTag>();

    /// <summary>The entity takes over the health of an officer whose scene object has health of its own.</summary>
    public override Entity Spawn(Transform npc)
    {
        var entity = Spawn(templateEntity, npc, FactionType.City);
        if (entity != Entity.Null && npc.Object.Get<HealthBase>() is { } health)
            EntityManager.Write<HealthComponent>(entity) = new HealthComponent(health.CurrentHealth);
        return entity;
    }
}
