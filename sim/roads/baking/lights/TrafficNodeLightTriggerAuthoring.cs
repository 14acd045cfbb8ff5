namespace Streethaul.Sim.Roads;

/// <summary>For a traffic node whose light stays red until a car arrives. Until then, the related lights stay green.</summary>
public sealed class TrafficNodeLightTriggerAuthoring : SceneComponent
{
    /// <summary>How far the car has to drive away from the node before the lights are switched back, in metres.</summary>
    public float TriggerDistance = 20;

    /// <summary>Seconds for which each light at least stays green, however soon the next car arrives or the last one has left.</summary>
    public float ShortestGreen = 4;

    /// <summary>Seconds of yellow between green and red. Without them, cars right before the line can't stop.</summary>
    public float Yellow;
    public TrafficLightHandler? sourceLight;
    public List<TrafficLightHandler> relatedLights = [];

    /// <summary>Copies the lights of the node and its junction.</summary>
    public void Reset()
    {
        if (Get<TrafficNode>() is not { } node)
        {
            Log.Info("TrafficNodeLightTriggerAuthoring should be a child of TrafficNode");
            return;
        }
        sourceLight = node.TrafficLightHandler;
        if (node.TrafficLightCrossroad is { } crossroad)
            relatedLights.AddRange(crossroad.TrafficLightHandlers.Values.Where(light => light != sourceLight));
    }
}
