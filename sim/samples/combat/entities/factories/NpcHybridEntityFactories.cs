using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>Creates armed characters whose movement is calculated by entities.</summary>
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

    /// <summary>The scene object is moved to the position in the next frame, by its entity.</summary>
    public SceneObject? Get(string? npcId, Vector3 spawnPosition, Quaternion spawnRotation)
    {
        if (Get(npcId ?? "") is not { } npc)
            return null;
        DetachLastEntity(npc);
        npc.RelatedEntity = npcEntityFactory.Spawn(npc.npcType, npc.Transform, spawnPosition, spawnRotation);
        npc.WeaponHolder.Initialize(weaponFactory, bulletEntityFactory, soundPlayer);
        npc.OnDisableCallback += RemoveFromList;
        npcEntities.Add(npc);
        return npc.Object;
    }

    /// <summary>
    /// The character comes from the pool, and its last entity may still wait for its removal. When that happens, the old entity would
    /// remove the scene object too.
    /// </summary>
    void DetachLastEntity(NpcBehaviourEntity npc)
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        if (!entities.TryRead(npc.RelatedEntity, out SceneObjectRef sceneObject) || sceneObject.Value != npc.Object)
            return;
        entities.Write<SceneObjectRef>(npc.RelatedEntity) = default;
        entities.SetEnabled<TransformRef>(npc.RelatedEntity, false);
    }

    void RemoveFromList(INpcEntity npc)
    {
        npc.OnDisableCallback -= RemoveFromList;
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
