/*
 * Bakes the switch for the pedestrian hash map from a settings asset into a component on an
 * additional entity.
 */
namespace Streethaul.Sim.Npc;

/// <summary>Settings of <see cref="NpcHashMapSystem"/>, which finds the pedestrians near a place.</summary>
public sealed record NpcCommonConfig
{
    public bool HashEnabled { get; init; }

    /// <summary>Has no effect.</summary>
    public int NpcHashMapCapacity { get; init; }
}

public struct NpcCommonConfigReference
{
    public NpcCommonConfig Config;
}

public sealed class NpcCommonSettingsConfig : AssetRecord
{
    public bool registerHashmap = true;

    /// <summary>Has no effect.</summary>
    public int npcHashMapCapacity = 300;
}

public sealed class NpcCommonConfigAuthoring : SyncConfigBase
{
    public NpcCommonSettingsConfig? npcCommonSettingsConfig;
}

sealed class NpcCommonConfigAuthoringBaker : Baker<NpcCommonConfigAuthoring>
{
    /// <summary>
    /// The pattern fails both for a missing asset and for one with registerHashmap off. Either way
    /// the component is still added, with HashEnabled false and a capacity of 0, so readers find a
    /// config in every case.
    /// </summary>
    protected override void Bake(NpcCommonConfigAuthoring authored) =>
        AddComponent(CreateAdditionalEntity(), new NpcCommonConfigReference
        {
            Config = authored.npcCommonSettingsConfig is { registerHashmap: true } settings
                ? new NpcCommonConfig { HashEnabled = true, NpcHashMapCapacity = settings.npcHashMapCapacity }
                : new NpcCommonConfig(),
        });
}
