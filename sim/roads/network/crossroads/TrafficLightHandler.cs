namespace Streethaul.Sim.Roads;

/// <summary>One group of a crossroad's lights. All its lamps show the same, and the cars of its nodes obey them.</summary>
public sealed class TrafficLightHandler : SceneComponent, IBakeRoad
{
    internal readonly List<TrafficNode> triggers = [];
    internal readonly List<TrafficLightFrameBase> childLights = [];
    internal readonly List<TrafficLightFrameBase> customLights = [];

    public TrafficLightCrossroad? TrafficLightCrossroad { get; set; }

    /// <summary>The nodes whose cars obey this group.</summary>
    public IReadOnlyList<TrafficNode> TrafficNodes => triggers;

    /// <summary>Above the group's light posts for cars.</summary>
    public Transform? TrafficLightsParents { get; set; }

    /// <summary>Above the group's light posts for people.</summary>
    public Transform? PedestrianLightsParents { get; set; }

    /// <summary>The group's number in its crossroad and in the shared cycles.</summary>
    public int RelatedLightIndex { get; set; }

    /// <summary>Lamps found under the two parents.</summary>
    public IReadOnlyList<TrafficLightFrameBase> ChildLights => childLights;

    /// <summary>Lamps that were given to the group one by one.</summary>
    public IReadOnlyList<TrafficLightFrameBase> CustomLights => customLights;

    /// <summary>The group's own cycle, for crossroads that don't share one.</summary>
    public List<LightStateInfo> lightStates = [];

    public void Bake() { }
}
