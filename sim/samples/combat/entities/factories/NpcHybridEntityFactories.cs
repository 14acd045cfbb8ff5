using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>Hands out armed characters whose entities walk for them.</summary>
public abstract class NpcHybridEntityFactoryBase : SimpleStringKeyFactoryBase<NpcBehaviourEntity>, INpcFactory
{
    readonly HashSet<INpcEntity> npcEntities = [];
    NpcEntityFactory npcEntityFactory = null!;
    WeaponFactory weaponFactory = null!;
    IBulletFactory bulletEntityFactory = null!;
    ISoundPlayer soundPlayer = null!;

    public FactoryDataDictionary npcTemplates = [];

    protected override AbstractSerializableDictionary<string, Template?> Templates => npcTemplates;

    public void Construct(IEntityWorldService entityWorldService, NpcEntityFactory npcEntityFactory, WeaponFactory weaponFactory,
        IBulletFactory bulletEntityFactory, ISoundPlayer soundPlayer)
    {
        this.npcEntityFactory = npcEntityFactory;
        this.weaponFactory = weaponFactory;
        this.bulletEntityFactory = bulletEntityFactory;
        this.soundPlayer = soundPlayer;
        entityWorldService.OnEntitySceneUnload += DestroyAll;
    }

    /// <summary>The scene object goes to its place with the entity, in the next frame.</summary>
    public SceneObject? Get(string? npcId, Vector3 spawnPosition, Quaternion spawnRotation)
    {
        if (Get(npcId ?? "") is not { } npc)
            return null;
        LetGoOfLastEntity(npc);
        npc.RelatedEntity = npcEntityFactory.Spawn(npc.npcType, npc.Transform, spawnPosition, spawnRotation);
        npc.WeaponHolder.Initialize(weaponFactory, bulletEntityFactory, soundPlayer);
        npc.OnDisableCallback += Forget;
        npcEntities.Add(npc);
        return npc.Object;
    }

    /// <summary>An entity that still waits for its removal would take the scene object with it.</summary>
    void LetGoOfLastEntity(NpcBehaviourEntity npc)
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        if (!entities.TryRead(npc.RelatedEntity, out SceneObjectRef shown) || shown.Value != npc.Object)
            return;
        entities.Write<SceneObjectRef>(npc.RelatedEntity) = default;
        entities.SetEnabled<TransformRef>(npc.RelatedEntity, false);
    }

    void Forget(INpcEntity npc)
    {
        npc.OnDisableCallback -= Forget;
        npcEntities.Remove(npc);
    }

    void DestroyAll()
    {
        foreach (var npc in npcEntities)
            npc.DestroyEntity();
        npcEntities.Clear();
    }
}

public sealed class PlayerNpcFactory : NpcHybridEntityFactoryBase, IPlayerNpcFactory;

public sealed class PlayerMobNpcFactory : NpcHybridEntityFactoryBase, IPlayerMobNpcFactory;

public sealed class PoliceNpcFactory : NpcHybridEntityFactoryBase;
