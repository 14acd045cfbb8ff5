namespace Streethaul.Sim.Roads;

// For nodes whose light turns green only when a car arrives. Until then it stays red, and the related lights stay green.

/// <summary>Which light turns green for a car that requests it at the node, and how far the car has come.</summary>
public struct LightTrigger
{
    /// <summary>Whether the lights show whose turn it has been since the car requested green.</summary>
    public bool Initialized;

    /// <summary>Whether the car has passed the node.</summary>
    public bool Passed;

    /// <summary>Squared distance from the node at which the lights are switched back, in square metres.</summary>
    public float TriggerDistanceSQ;

    /// <summary>Seconds for which each of the lights at least stays green.</summary>
    public float ShortestGreen;

    /// <summary>Seconds of yellow between green and red. For a train, the others get red at once.</summary>
    public float Yellow;

    /// <summary>The light handler that turns green.</summary>
    public Entity SourceLightEntity;
}

/// <summary>A light handler that shows the opposite of the node's light.</summary>
public struct LightTriggerRelatedEntity
{
    public Entity LightEntity;
}

/// <summary>Enabled on a node when a car there requests green.</summary>
public struct LightTriggerEnabledTag;

/// <summary>The car that requests green.</summary>
public struct LightTriggerBinding
{
    public Entity TriggerEntity;
}
