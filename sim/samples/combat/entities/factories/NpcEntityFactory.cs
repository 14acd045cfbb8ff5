namespace Streethaul.Sim.Samples;

/// <summary>Makes the entities of armed characters, of one template for each kind.</summary>
public sealed class NpcEntityFactory : SceneComponent
{
    readonly Dictionary<NpcEntityShapeType, ICustomEntityNpcInitilization> npcInitilizators = [];
    EntityManager entityManager = null!;

    /// <param name="spawnPosition">Zero leaves the entity where its template stands.</param>
    /// <returns>The null entity for a kind without a template.</returns>
    public Entity Spawn(NpcEntityShapeType npcShapeType, Transform npc, Vector3 spawnPosition, Quaternion spawnRotation)
    {
        if (!npcInitilizators.TryGetValue(npcShapeType, out var initilization))
            return Entity.Null;
        var entity = initilization.Spawn(npc);
        if (entity == Entity.Null || spawnPosition.IsZero())
            return entity;
        var place = LocalTransform.At(spawnPosition, spawnRotation);
        entityManager.Write<LocalTransform>(entity) = place;
        entityManager.Write<LocalToWorld>(entity).Value = place.ToMatrix(); // he is shown by it before it is worked out anew
        FeelGround(entity, place);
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
    /// He stands until the first ray says otherwise, and that ray starts at his feet. Else everybody would fall as soon as he is there.
    /// </summary>
    void FeelGround(Entity entity, LocalTransform place)
    {
        if (!entityManager.TryRead(entity, out GroundCasterRef caster))
            return;
        entityManager.Write<GroundCasterComponent>(caster.CasterEntity).Hit = true;
        entityManager.Write<LocalToWorld>(caster.CasterEntity).Value =
            entityManager.Read<LocalTransform>(caster.CasterEntity).ToMatrix() * place.ToMatrix();
    }
}
