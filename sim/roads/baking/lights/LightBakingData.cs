namespace Streethaul.Sim.Roads;

/// <summary>The lights of a junction, for the baking systems.</summary>
[BakingOnly]
public struct LightCrossroadBakingData
{
    /// <summary>The junction's id, from which the ids of its lights are calculated.</summary>
    public int UniqueID;
    public TrafficLightHandlerTempData[] LightHandlerEntities;
}

/// <summary>One active light group.</summary>
public struct TrafficLightHandlerTempData
{
    public Entity Entity;
    public int HandlerIndex;

    public List<LightStateInfo> LightStates;
}

/// <summary>The junction of a light handler, or none.</summary>
[BakingOnly]
public struct TrafficLightHandlerBakingData
{
    public Entity CrossroadEntity;
}
