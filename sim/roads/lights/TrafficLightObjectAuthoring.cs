namespace Streethaul.Sim.Roads;

/// <summary>Registers the frames of a light post for their light handlers, while the post is active.</summary>
public class TrafficLightObjectAuthoring : SceneComponent, IRelatedObjectProvider
{
    public TrafficLightObject? trafficLightObject;

    /// <summary>False for posts that are registered by other code.</summary>
    public bool autoRegister = true;

    public TrafficLightObject? TrafficLightObject => trafficLightObject;
    public bool AutoRegister { get => autoRegister; set => autoRegister = value; }

    /// <summary>A post is loaded and unloaded with its junction.</summary>
    public SceneObject? RelatedObject => trafficLightObject?.TrafficLightCrossroad?.Object;

    protected override void TurnedOn()
    {
        if (autoRegister)
            RegisterFrames();
    }

    protected override void TurnedOff() => RemoveFrames();

    /// <summary>Needs the id of the post's junction. If the state of a light is known, its frames show it at once.</summary>
    public void RegisterFrames()
    {
        if (TrafficLightHybridService.Instance is not { } service)
            return;
        foreach (var (id, frame) in Frames())
        {
            service.AddListener(frame, id);
            if (service.GetLightState(id) is var state and not LightState.Uninitialized)
                frame.UpdateState(state);
        }
    }

    public void RemoveFrames()
    {
        if (TrafficLightHybridService.InstanceIfExist is not { } service)
            return;
        foreach (var (id, frame) in Frames())
            service.RemoveListener(frame, id);
    }

    /// <summary>The frames with the ids of their light handlers; none while the post belongs to no junction.</summary>
    IEnumerable<(int Id, TrafficLightFrameBase Frame)> Frames()
    {
        if (trafficLightObject is not { connectedId: not 0 and var crossroad })
            yield break;
        foreach (var (index, data) in trafficLightObject.trafficLightFrameData)
            foreach (var frame in data.TrafficLightFrames)
                yield return (crossroad + index, frame);
    }
}
