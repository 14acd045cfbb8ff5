namespace Streethaul.Sim;

/// <summary>What jobs know of the core settings.</summary>
public sealed record GeneralCoreSettingsData
{
    public WorldSimulationType WorldSimulationType { get; init; }
    public PhysicsSimulationType SimulationType { get; init; }
    public bool CullPhysics { get; init; }
    public bool CullStaticPhysics { get; init; }

    public bool KelvoSimulation => WorldSimulationType == WorldSimulationType.Kelvo;
    public bool KelvoPhysics => KelvoSimulation && SimulationType == PhysicsSimulationType.EntityPhysics;
}

public struct GeneralCoreSettingsDataReference
{
    public GeneralCoreSettingsData Config;
}

/// <summary>What jobs know of the settings that traffic, people and props share.</summary>
public sealed record CommonGeneralSettingsData
{
    public bool BulletSupport { get; init; }
    public bool PropsPhysics { get; init; }
    public bool HealthSupport { get; init; }
    public bool PropsDamageSupport { get; init; }
}

public struct CommonGeneralSettingsReference
{
    public CommonGeneralSettingsData Config;
}
