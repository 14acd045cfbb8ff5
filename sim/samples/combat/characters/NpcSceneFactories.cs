/*
 * Builds characters from templates found by key and equips each one before handing it out. A
 * lookup by key runs the virtual Initialize, the overload with a position then places the
 * character, and Make, reached through INpcFactory, returns its scene object. Derived factories
 * hook into Initialize or Make to add their own setup. Construct has to run before the first
 * lookup, because Initialize passes on what it stored.
 */
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>Creates characters by their key, and gives them what they need to use weapons.</summary>
public abstract class NpcSceneFactoryBase<T> : SimpleStringKeyFactoryBase<T> where T : NpcBehaviourBase
{
    WeaponFactory weaponFactory = null!;
    IBulletFactory bulletFactory = null!;
    ISoundPlayer soundPlayer = null!;

    public FactoryDataDictionary npcTemplates = [];

    protected override AbstractSerializableDictionary<string, Template?> Templates => npcTemplates;

    /// <summary>
    /// Initialize runs only for a character that was found. An unknown key is logged under the
    /// concrete factory's name and gives null, which the other overloads pass on.
    /// </summary>
    public override T? Get(string key)
    {
        if (base.Get(key) is { } npc)
        {
            Initialize(npc);
            return npc;
        }
        var name = GetType().Name;
        Log.Info($"{name}. Npc ID '{key}' not found. Make sure you have added the NPC to the {name}.");
        return null;
    }

    public virtual void Construct(WeaponFactory weaponFactory, IBulletFactory bulletFactory, ISoundPlayer soundPlayer)
    {
        this.weaponFactory = weaponFactory;
        this.bulletFactory = bulletFactory;
        this.soundPlayer = soundPlayer;
    }

    public virtual T? Get(string key, Vector3 position, Quaternion rotation)
    {
        // The character is equipped before it is placed. A weapon taken by then is parented to the
        // hand, so it moves along.
        var npc = Get(key);
        npc?.Transform.Place(position, rotation);
        return npc;
    }

    /// <summary>
    /// If the character is already active, this also puts its first default weapon into its hand.
    /// </summary>
    protected virtual void Initialize(T npc) => npc.WeaponHolder.Initialize(weaponFactory, bulletFactory, soundPlayer);
}

/// <summary>Creates characters that are scene objects.</summary>
public abstract class NpcSceneFactoryBase : NpcSceneFactoryBase<NpcBehaviourBase>, INpcFactory
{
    SceneObject? INpcFactory.Get(string? npcId, Vector3 spawnPosition, Quaternion spawnRotation) =>
        Make(npcId ?? "", spawnPosition, spawnRotation);

    protected virtual SceneObject? Make(string npcId, Vector3 position, Quaternion rotation) => Get(npcId, position, rotation)?.Object;
}

/// <summary>Creates the player's character, which obeys the player's input.</summary>
public sealed class PlayerSceneNpcFactory : NpcSceneFactoryBase, IPlayerNpcFactory
{
    IMotionInput motionInput = null!;
    IShootTargetProvider shootTargetProvider = null!;

    public void Construct(
        IMotionInput motionInput,
        IShootTargetProvider shootTargetProvider,
        WeaponFactory weaponFactory,
        IBulletFactory bulletFactory,
        ISoundPlayer soundPlayer)
    {
        Construct(weaponFactory, bulletFactory, soundPlayer);
        this.motionInput = motionInput;
        this.shootTargetProvider = shootTargetProvider;
    }

    protected override void Initialize(NpcBehaviourBase npc)
    {
        base.Initialize(npc);
        // A character without this input component is still created, but isn't connected to the
        // player's input.
        npc.Get<PlayerNpcInputBehaviour>()?.Initialize(motionInput, shootTargetProvider);
    }

    protected override SceneObject? Make(string npcId, Vector3 position, Quaternion rotation)
    {
        if (Get(npcId, position, rotation) is not { } npc)
            return null;
        // Default weapons may already be in hand here. The setter passes the faction on to the
        // current weapon, and later weapons get it when they are taken. A direct call of Get skips
        // this and CanControl.
        npc.WeaponHolder.FactionType = FactionType.Player;
        npc.CanControl = true;
        return npc.Object;
    }
}

/// <summary>
/// Adds no steps of its own, but as a separate type it has its own templates and its own name in
/// the log.
/// </summary>
public sealed class PoliceSceneNpcFactory : NpcSceneFactoryBase;
