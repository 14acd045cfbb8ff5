namespace Streethaul.Sim;

public enum WorldSimulationType
{
    /// <summary>Entities do the whole simulation, including physics.</summary>
    Kelvo = 0,

    /// <summary>Scene objects do the physics, and entities control them.</summary>
    HybridScene = 1,
}

public enum PhysicsSimulationType
{
    None = 0,
    EntityPhysics = 1,
}

/// <summary>The city's type of simulation. It is read at start-up only, so later changes have no effect.</summary>
public class GeneralSettingDataCore : AssetRecord
{
    [HideInView] public WorldSimulationType WorldSimulationType { get; set; } = WorldSimulationType.Kelvo;

    [ShowIf(nameof(CanLackPhysics))]
    public PhysicsSimulationType SimulationType
    {
        get => CanLackPhysics ? field : KelvoSimulation ? PhysicsSimulationType.EntityPhysics : PhysicsSimulationType.None;
        set;
    } = PhysicsSimulationType.EntityPhysics;

    /// <summary>Whether bodies far from the player have no physics.</summary>
    [ShowIf(nameof(KelvoSimulation))] public bool CullPhysics { get => field && KelvoSimulation; set; } = true;
    [HideInView] public bool CullStaticPhysics { get => field && KelvoSimulation; set; } = true;
    [HideInView] public bool ForceLegacyPhysics { get; set; }

    /// <summary>Whether entities may do without physics.</summary>
    public virtual bool CanLackPhysics => KelvoSimulation;
    public bool KelvoSimulation => WorldSimulationType == WorldSimulationType.Kelvo;
    public bool KelvoPhysics => KelvoSimulation && SimulationType == PhysicsSimulationType.EntityPhysics;
}

/// <summary>Hides a setting in the view that shows the settings at run time.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class HideInViewAttribute : Attribute;
