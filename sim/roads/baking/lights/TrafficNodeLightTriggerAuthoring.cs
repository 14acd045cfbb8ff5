namespace Streethaul.Sim.Roads;

/// <summary>Beside a traffic node whose light stays red until a vehicle comes. Meanwhile the related lights stay green.</summary>
public sealed class TrafficNodeLightTriggerAuthoring : SceneComponent
{
    /// <summary>How far the vehicle has to get from the node before the lights go back, in metres.</summary>
    public float TriggerDistance = 20;
    public TrafficLightHandler? sourceLight;
    public List<TrafficLightHandler> relatedLights = [];

    /// <summary>Takes the lights from the node and its crossroad.</summary>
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
