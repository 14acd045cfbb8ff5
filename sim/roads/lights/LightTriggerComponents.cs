namespace Streethaul.Sim.Roads;

// For nodes whose light turns green only when a car arrives. Until then it stays red, and the related lights stay green.

/// <summary>How far a car is that requests green, and which light it gets.</summary>
public struct LightTrigger
{
    /// <summary>Whether the lights have been switched for the car.</summary>
    public bool Initialized;

    /// <summary>Whether the car has passed the node.</summary>
    public bool Passed;

    /// <summary>Whether the related lights have their turn, because the car has needed long.</summary>
    public bool OthersGo;

    /// <summary>World time in seconds at which the lights were switched last.</summary>
    public float SwitchTime;

    /// <summary>Squared distance from the node at which the lights are switched back, in square metres.</summary>
    public float TriggerDistanceSQ;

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
