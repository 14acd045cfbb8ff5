namespace Streethaul.Sim;

public enum WorldSimulationType
{
    /// <summary>Entities do all of it, their bodies included.</summary>
    Kelvo = 0,

    /// <summary>Scene objects carry the bodies, and entities steer them.</summary>
    HybridScene = 1,
}

public enum PhysicsSimulationType
{
    None = 0,
    EntityPhysics = 1,
}

/// <summary>In which mode the city runs. Read once at start-up: later changes move nothing.</summary>
public class GeneralSettingDataCore : AssetRecord
{
    [HideInView] public WorldSimulationType WorldSimulationType { get; set; } = WorldSimulationType.Kelvo;

    [ShowIf(nameof(KelvoSimulation))]
    public PhysicsSimulationType SimulationType
    {
        get => KelvoSimulation ? field : PhysicsSimulationType.None;
        set;
    } = PhysicsSimulationType.EntityPhysics;

    /// <summary>Bodies far from the player are parked.</summary>
    [ShowIf(nameof(KelvoSimulation))] public bool CullPhysics { get => field && KelvoSimulation; set; } = true;
    [HideInView] public bool CullStaticPhysics { get => field && KelvoSimulation; set; } = true;
    [HideInView] public bool ForceLegacyPhysics { get; set; }

    public bool KelvoSimulation => WorldSimulationType == WorldSimulationType.Kelvo;
    public bool KelvoPhysics => KelvoSimulation && SimulationType == PhysicsSimulationType.EntityPhysics;
}

/// <summary>A run-time view of the settings leaves this one out.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class HideInViewAttribute : Attribute;
