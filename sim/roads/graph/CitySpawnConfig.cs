/*
 * Carries the cull settings for traffic and pedestrian nodes from an authored object to an entity.
 * CitySpawnConfigAuthoring holds the editable values, and its baker copies them into a
 * CitySpawnConfig, which a component on an additional entity then refers to.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Roads;

/// <summary>How the nodes of cars and pedestrians are culled, and in which cull state a node may spawn them.</summary>
public sealed record CitySpawnConfig
{
    public CullStateList TrafficNodeStateList { get; init; } = CullStateList.Default;
    public CullState TrafficSpawnStateNode { get; init; } = CullState.CloseToCamera;
    public CullStateList PedestrianNodeStateList { get; init; } = CullStateList.Default;
    public CullState PedestrianSpawnStateNode { get; init; } = CullState.CloseToCamera;
}

/// <summary>
/// Holds a reference, so copies of this component share one config object. In a default value,
/// Config is null.
/// </summary>
public struct CitySpawnConfigReference
{
    public CitySpawnConfig Config;
}

public sealed class CitySpawnConfigAuthoring : SyncConfigBase
{
    public CullStateList trafficNodeStateList = CullStateList.Default;
    public CullState trafficSpawnStateNode = CullState.CloseToCamera;
    public CullStateList pedestrianNodeStateList = CullStateList.Default;
    public CullState pedestrianSpawnStateNode = CullState.CloseToCamera;
}

sealed class CitySpawnConfigAuthoringBaker : Baker<CitySpawnConfigAuthoring>
{
    /// <summary>
    /// Sets all four properties, so the record's own defaults count only for configs created
    /// elsewhere. A new setting must be added here too, or its authored value is lost.
    /// </summary>
    protected override void Bake(CitySpawnConfigAuthoring authored) => AddComponent(CreateAdditionalEntity(), new CitySpawnConfigReference
    {
        Config = new CitySpawnConfig
        {
            TrafficNodeStateList = authored.trafficNodeStateList,
            TrafficSpawnStateNode = authored.trafficSpawnStateNode,
            PedestrianNodeStateList = authored.pedestrianNodeStateList,
            PedestrianSpawnStateNode = authored.pedestrianSpawnStateNode,
        },
    });
}
