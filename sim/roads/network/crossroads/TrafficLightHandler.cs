namespace Streethaul.Sim.Roads;

/// <summary>One light group of a junction. All its lamps show the same, and the cars of its nodes obey them.</summary>
public sealed class TrafficLightHandler : SceneComponent, IBakeRoad
{
    /// <summary>The objects to which debug lines are drawn from the middle of the junction.</summary>
    [Flags]
    public enum ShowLightConnectionType
    {
        Light = 1,
        TrafficNode = 2,
        PedestrianNode = 4,
        All = Light | TrafficNode | PedestrianNode,
    }

    internal readonly List<TrafficNode> trafficNodes = [];
    internal readonly List<TrafficLightFrameBase> childLights = [];
    internal readonly List<TrafficLightFrameBase> customLights = [];

    public TrafficLightCrossroad? TrafficLightCrossroad { get; set; }

    /// <summary>The nodes whose cars obey this group.</summary>
    public IReadOnlyList<TrafficNode> TrafficNodes => trafficNodes;

    /// <summary>The parent of the group's light posts for cars.</summary>
    public Transform? TrafficLightsParents { get; set; }

    /// <summary>The parent of the group's light posts for pedestrians.</summary>
    public Transform? PedestrianLightsParents { get; set; }

    /// <summary>The group's number in its junction and in the shared cycles.</summary>
    public int RelatedLightIndex { get; set; }

    /// <summary>Lamps that were found below the two parents, or added by <see cref="AddChildTrafficLight"/>.</summary>
    public IReadOnlyList<TrafficLightFrameBase> ChildLights => childLights;

    /// <summary>Lamps that were added to the group one by one.</summary>
    public IReadOnlyList<TrafficLightFrameBase> CustomLights => customLights;

    /// <summary>The group's own cycle, for junctions that don't share one.</summary>
    public List<LightStateInfo> lightStates = [];

    public ShowLightConnectionType VisibleLightConnectionType { get; set; } = ShowLightConnectionType.Light;

    /// <summary>The cycle that is used now; null if there is none.</summary>
    public List<LightStateInfo>? LightStates => TrafficLightCrossroad switch
    {
        null => null,
        { CustomSettings: true } => lightStates,
        var crossroad => crossroad.SharedStateContainer?.GetStates(RelatedLightIndex),
    };

    public bool HasAttachedObjects => trafficNodes.Count > 0 || childLights.Count > 0 || customLights.Count > 0;

    public float GetTotalLightCycleTime() => TrafficLightTimingUtils.GetTotalDuration(LightStates);

    /// <summary>Duration of the first step with this state; 0 if there is none.</summary>
    public float GetStateDuration(LightState lightState) => LightStates?.Find(step => step.LightState == lightState).Duration ?? 0;

    public bool HasLight() => Object.IsActive && TrafficLightCrossroad is { HasLights: true };

    public bool HasCustomLight(Path path) => path.HasCustomLight
        && TrafficLightCrossroad is { HasLights: true } crossroad
        && crossroad.GetCustomLightSettings(path) is { IsComplete: true };

    // ---- nodes ----

    public bool HasNode(TrafficNode node) => trafficNodes.Contains(node);
    public bool Connected(TrafficNode node) => HasNode(node) && node.TrafficLightHandler == this;

    public void AddNode(TrafficNode node)
    {
        trafficNodes.Add(node);
        node.TrafficLightHandler = this;
        node.TrafficLightCrossroad = TrafficLightCrossroad;
    }

    /// <summary>The node still belongs to the junction.</summary>
    public bool TryToRemoveNode(TrafficNode node)
    {
        if (trafficNodes.RemoveAll(other => other == node) == 0)
            return false;
        node.TrafficLightHandler = null;
        return true;
    }

    /// <summary>Clears the list of nodes. The nodes still refer to the group.</summary>
    public void Clear() => trafficNodes.Clear();

    // ---- lamps ----

    public void AddChildTrafficLight(TrafficLightFrameBase frame) => AddLight(childLights, frame, reparent: false);
    public void AddCustomTrafficLight(TrafficLightFrameBase frame, bool reparent = false) => AddLight(customLights, frame, reparent);

    void AddLight(List<TrafficLightFrameBase> lights, TrafficLightFrameBase frame, bool reparent)
    {
        if (lights.TryToAdd(frame))
            frame.AssignCrossRoad(TrafficLightCrossroad, reparent);
    }

    public void RemoveTrafficLight(TrafficLightFrameBase frame)
    {
        if (!customLights.Remove(frame))
            childLights.Remove(frame);
    }

    public bool ContainsTrafficLight(TrafficLightFrameBase frame) => customLights.Contains(frame) || childLights.Contains(frame);

    public List<TrafficLightFrameBase> GetLights() => [.. childLights, .. customLights.Where(light => !childLights.Contains(light))];

    /// <summary>Finds the lamps that show this group, on all posts below the two parents.</summary>
    public void FindChildLights()
    {
        childLights.Clear();
        foreach (var parent in (ReadOnlySpan<Transform?>)[TrafficLightsParents, PedestrianLightsParents])
            foreach (var post in parent?.Object.GetInChildren<TrafficLightObject>() ?? [])
                childLights.AddRange(post.GetLightFrames(RelatedLightIndex) ?? []);
    }

    public void ClearNullLights()
    {
        childLights.ClearNullObjects();
        customLights.ClearNullObjects();
    }

    public void Bake() { }

    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        TrafficLightCrossroad?.TryToRemoveTrafficLightHandler(this, destroy: false);
        base.DestroyNow();
    }
}
