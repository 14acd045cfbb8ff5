namespace Streethaul.Sim.Roads;

/// <summary>The root of an authored road network. It joins the pieces below it and prepares them for baking.</summary>
public sealed class RoadParent : SceneComponent
{
    public List<TrafficLightCrossroad> TrafficLightCrossroads { get; } = [];

    /// <summary>Spacing of the waypoints between two pieces.</summary>
    public float connectionWaypointOffset = 20;

    /// <summary>Cars may appear at the waypoints between two pieces.</summary>
    public bool externalSubNodes = true;

    /// <summary>Nodes close together are merged, not joined by paths.</summary>
    public bool allowMergeNodes;
    public float mergeDistance = 2;

    /// <summary>How far a node looks for its neighbour, 0 for any distance.</summary>
    public float castDistance;

    /// <summary>A node that sees no neighbour ahead also looks up and down.</summary>
    public bool multiAngleRaycast;
    public float pedestrianSubNodeDistance = 20;
    public bool connectCrosswalks;
}
