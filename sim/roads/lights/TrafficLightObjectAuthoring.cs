namespace Streethaul.Sim.Roads;

/// <summary>Lets the frames of a light post hear from their light handlers for as long as the post is there.</summary>
public class TrafficLightObjectAuthoring : SceneComponent, IRelatedObjectProvider
{
    public TrafficLightObject? trafficLightObject;

    /// <summary>Off for posts that somebody else registers.</summary>
    public bool autoRegister = true;

    public TrafficLightObject? TrafficLightObject => trafficLightObject;
    public bool AutoRegister { get => autoRegister; set => autoRegister = value; }

    /// <summary>A post comes and goes with its crossroad.</summary>
    public SceneObject? RelatedObject => trafficLightObject?.TrafficLightCrossroad?.Object;

    protected override void TurnedOn()
    {
        if (autoRegister)
            RegisterFrames();
    }

    protected override void TurnedOff() => RemoveFrames();

    /// <summary>Needs the id of the post's crossroad. What is known of its lights shows at once, not only at their next change.</summary>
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

    /// <summary>The frames with the ids of the light handlers that they show; none while the post belongs to no crossroad.</summary>
    IEnumerable<(int Id, TrafficLightFrameBase Frame)> Frames()
    {
        if (trafficLightObject is not { connectedId: not 0 and var crossroad })
            yield break;
        foreach (var (index, data) in trafficLightObject.trafficLightFrameData)
            foreach (var frame in data.TrafficLightFrames)
                yield return (crossroad + index, frame);
    }
}
