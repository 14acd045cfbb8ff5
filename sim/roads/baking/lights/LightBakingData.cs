namespace Streethaul.Sim.Roads;

/// <summary>The lights of a crossroad, for the baking systems.</summary>
[BakingOnly]
public struct LightCrossroadBakingData
{
    /// <summary>The crossroad's id, from which its lights get theirs.</summary>
    public int UniqueID;
    public TrafficLightHandlerTempData[] LightHandlerEntities;
}

/// <summary>One group of lights that is in use.</summary>
public struct TrafficLightHandlerTempData
{
    public Entity Entity;
    public int HandlerIndex;

    /// <summary>Its cycle.</summary>
    public List<LightStateInfo> LightStates;
}

/// <summary>On a light handler: its crossroad, or none.</summary>
[BakingOnly]
public struct TrafficLightHandlerBakingData
{
    public Entity CrossroadEntity;
}
