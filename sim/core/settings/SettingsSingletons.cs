namespace Streethaul.Sim;

/// <summary>The core settings, as systems and jobs read them.</summary>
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

/// <summary>The settings that traffic, pedestrians and props share, as systems and jobs read them.</summary>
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
