namespace Streethaul.Sim.Samples;

/// <summary>Creates the entities of armed characters. Each kind of character has a template.</summary>
public sealed class NpcEntityFactory : SceneComponent
{
    readonly Dictionary<NpcEntityShapeType, ICustomEntityNpcInitilization> npcInitilizators = [];
    EntityManager entityManager = null!;

    /// <param name="spawnPosition">With zero, the entity keeps the position of its template.</param>
    /// <returns>Entity.Null for a kind without a template.</returns>
    public Entity Spawn(NpcEntityShapeType npcShapeType, Transform npc, Vector3 spawnPosition, Quaternion spawnRotation)
    {
        if (!npcInitilizators.TryGetValue(npcShapeType, out var initilization))
            return Entity.Null;
        var entity = initilization.Spawn(npc);
        if (entity == Entity.Null || spawnPosition.IsZero())
            return entity;
        var pose = LocalTransform.At(spawnPosition, spawnRotation);
        entityManager.Write<LocalTransform>(entity) = pose;
        // The scene object is placed by this matrix before the matrices are calculated again.
        entityManager.Write<LocalToWorld>(entity).Value = pose.ToMatrix();
        AssumeGround(entity, pose);
        return entity;
    }

    public void Initialize()
    {
        npcInitilizators[NpcEntityShapeType.Player] = new PlayerNpcInitilization(entityManager);
        npcInitilizators[NpcEntityShapeType.Mob] = new PlayerMobNpcInitilization(entityManager);
        npcInitilizators[NpcEntityShapeType.Police] = new PoliceEntityNpcInitilization(entityManager);
    }

    protected override void Wake()
    {
        entityManager = DefaultWorldHolder.Of(Host).Entities;
        SceneBootstrapBase.OnEntityLoaded += Initialize;
    }

    protected override void TurnedOff() => SceneBootstrapBase.OnEntityLoaded -= Initialize;

    /// <summary>
    /// Lets the character count as standing until the first raycast, and moves the caster to the character, so that this raycast starts
    /// there. Otherwise every new character would fall.
    /// </summary>
    void AssumeGround(Entity entity, LocalTransform pose)
    {
        if (!entityManager.TryRead(entity, out GroundCasterRef caster))
            return;
        entityManager.Write<GroundCasterComponent>(caster.CasterEntity).Hit = true;
        entityManager.Write<LocalToWorld>(caster.CasterEntity).Value =
            entityManager.Read<LocalTransform>(caster.CasterEntity).ToMatrix() * pose.ToMatrix();
    }
}
