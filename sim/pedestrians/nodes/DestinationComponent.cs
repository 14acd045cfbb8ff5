namespace Streethaul.Sim.Pedestrians;

/// <summary>Where somebody walks to, and from where.</summary>
public struct DestinationComponent
{
    public Vector3 Value;
    public Vector3 PreviousDestination;
    public Entity DestinationNode;
    public Entity PreviuosDestinationNode;

    /// <summary>The traffic light that holds on the way, or none.</summary>
    public Entity DestinationLightEntity;
    public Entity PreviousLightEntity;

    /// <summary>At which distance the target is reached; 0 for the usual one.</summary>
    public float CustomAchieveDistance;
    public float CustomAchieveDistanceSQ;

    public void SetCustomAchieveDistance(float distance)
    {
        CustomAchieveDistance = distance;
        CustomAchieveDistanceSQ = distance * distance;
    }

    /// <summary>The way back.</summary>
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
