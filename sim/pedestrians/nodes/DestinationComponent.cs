namespace Streethaul.Sim.Pedestrians;

/// <summary>The place to which a pedestrian walks, and the one he comes from.</summary>
public struct DestinationComponent
{
    public Vector3 Value;
    public Vector3 PreviousDestination;
    public Entity DestinationNode;
    public Entity PreviuosDestinationNode;

    /// <summary>The traffic light at the destination node, or none.</summary>
    public Entity DestinationLightEntity;
    public Entity PreviousLightEntity;

    /// <summary>Distance in metres at which the target counts as reached; 0 for the usual one.</summary>
    public float CustomAchieveDistance;
    public float CustomAchieveDistanceSQ;

    public void SetCustomAchieveDistance(float distance)
    {
        CustomAchieveDistance = distance;
        CustomAchieveDistanceSQ = distance * distance;
    }

    /// <summary>Returns the destination for walking back.</summary>
    public readonly DestinationComponent SwapBack() => new()
    {
        Value = PreviousDestination,
        PreviousDestination = Value,
        DestinationNode = PreviuosDestinationNode,
        PreviuosDestinationNode = DestinationNode,
        DestinationLightEntity = PreviousLightEntity,
        PreviousLightEntity = DestinationLightEntity,
    };
}
