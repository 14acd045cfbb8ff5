namespace Streethaul.Sim.Roads;

/// <summary>Registers the frames of a light post for their light handlers, while the post is active.</summary>
public class TrafficLightObjectAuthoring : SceneComponent, IRelatedObjectProvider, IBakeRoad
{
    /// <summary>Frames with the ids under which they are registered. The post may belong to another junction by now.</summary>
    readonly List<(int Id, TrafficLightFrameBase Frame)> registered = [];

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

    /// <summary>
    /// Tells the author if a post that is loaded with a chunk lies below its junction, where it would be removed together with the road.
    /// </summary>
    public void Bake()
    {
        if (Object.GetInParents<TrafficLightCrossroad>() is not null
            && SubSceneChunkCreator.AllOf(Object.Scene.Host).Any(chunks => chunks.TakesIn(Object)))
            BakingReport.Info(
                $"TrafficLightObjectAuthoring {ObjectUtils.InstanceIdText} <b>{ObjectUtils.GetInstanceID(this)}</b>. The traffic light is assigned as a child of the road crossing, which is incorrect because the traffic light object entity will be removed if it's part of the road. To fix this, press <b>Move Back</b> and <b>Generate</b> in the <b>Hub</b> to move the traffic light to the correct hierarchy.");
    }

    /// <summary>Needs the id of the post's junction. If the state of a light is known, its frames show it at once.</summary>
    public void RegisterFrames()
    {
        RemoveFrames();
        if (TrafficLightHybridService.Instance is not { } service)
            return;
        registered.AddRange(Frames());
        foreach (var (id, frame) in registered)
        {
            service.AddListener(frame, id);
            if (service.GetLightState(id) is var state and not LightState.Uninitialized)
                frame.UpdateState(state);
        }
    }

    public void RemoveFrames()
    {
        foreach (var (id, frame) in registered)
            TrafficLightHybridService.InstanceIfExist?.RemoveListener(frame, id);
        registered.Clear();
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
