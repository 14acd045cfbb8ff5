using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// An armed character whose movement is calculated by an entity. The scene object follows this entity, and shoots where it aims.
/// </summary>
public class NpcBehaviourEntity : NpcBehaviourBase, INpcEntity
{
    INpcHitReaction? npcHitReaction;
    SteeredAgent? navMeshAgent;
    EntityManager entityManager = null!;
    bool isInitialized;

    public NpcEntityShapeType npcType;

    public NpcEntityShapeType NpcShapeType { get => npcType; set => npcType = value; }

    /// <summary>Set by the factory. <see cref="Initialize(Vector3, int)"/> has to be called after that.</summary>
    public Entity RelatedEntity { get; set; }

    public bool HasEntity => isInitialized && entityManager.Exists(RelatedEntity);

    protected override bool ShouldAimingAlways => false;

    public event Action<Entity>? OnEntityInitialized = static _ => { };
    public event Action<INpcEntity> OnDisableCallback = static _ => { };

    public override void Initialize(Vector3 spawnPosition, int localSpawnIndex)
    {
        isInitialized = true;
        navMeshAgent?.Warp(spawnPosition);
        if (entityManager.Has<PlayerMobNpcComponent>(RelatedEntity))
            entityManager.Write<PlayerMobNpcComponent>(RelatedEntity).SideIndex = SideOf(localSpawnIndex);
        OnEntityInitialized?.Invoke(RelatedEntity);
    }

    /// <summary>Tells the entity how much the character's weapon slows it down.</summary>
    public void Initialize()
    {
        if (isInitialized)
            entityManager.Write<NpcCombatStateComponent>(RelatedEntity) =
                new NpcCombatStateComponent { ReducationFactor = ReducationFactor };
    }

    /// <param name="targetRotation">
    /// The rotation of the character after its arrival. With the identity, the character isn't turned when it arrives.
    /// </param>
    public void SetCustomTarget(Vector3 targetPosition, Quaternion targetRotation)
    {
        entityManager.Add<NpcInitializeCustomDestinationTag>(RelatedEntity);
        entityManager.Add(RelatedEntity, new NpcCustomDestinationComponent { Destination = targetPosition, DstRotation = targetRotation });
    }

    /// <summary>
    /// Has to be called after each arrival. It takes effect in the next frame, so a new target that is set in the same frame is lost.
    /// </summary>
    public void ResetCustomTarget() => entityManager.Add<ResetNpcCustomDestinationTag>(RelatedEntity);

    public override void DestroyEntity()
    {
        isInitialized = false;
        if (entityManager.Exists(RelatedEntity))
            PoolEntityUtils.DestroyEntity(entityManager, RelatedEntity);
    }

    public override void Landed() => entityManager.Write<AnimatorStateComponent>(RelatedEntity).IsLanded = true;

    protected override void Wake()
    {
        if (WeaponHolder is not null)
            return;
        base.Wake();
        navMeshAgent = Get<SteeredAgent>();
        WeaponHolder!.OnSelectWeapon += WeaponSelected;
        entityManager = DefaultWorldHolder.Of(Host).Entities;
        npcHitReaction = Get<INpcHitReaction>();
        if (npcHitReaction is not null)
            npcHitReaction.OnDeathEffectFinished += DestroyEntity;
        CanControl = true;
    }

    protected override void EachFrame()
    {
        if (IsAlive && entityManager.TryRead(RelatedEntity, out InputComponent input))
            Shoot(input.ShootDirection);
    }

    protected override void TurnedOff() => LeaveEntity();

    protected override void Removed()
    {
        if (WeaponHolder is not null)
            WeaponHolder.OnSelectWeapon -= WeaponSelected;
        if (npcHitReaction is not null)
            npcHitReaction.OnDeathEffectFinished -= DestroyEntity;
        base.Removed();
        LeaveEntity();
    }

    /// <summary>
    /// The member with index 1 walks on the player's left, the one with index 2 on his right, and the others farther out.
    /// </summary>
    static int SideOf(int index) => (index + 1) / 2 * (index % 2 == 0 ? 1 : -1);

    void LeaveEntity()
    {
        isInitialized = false;
        OnDisableCallback(this);
    }

    void WeaponSelected(NpcWeaponHolder holder, WeaponType weaponType) => Initialize();
}
