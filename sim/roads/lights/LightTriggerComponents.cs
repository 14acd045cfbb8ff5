namespace Streethaul.Sim.Roads;

// On nodes whose light turns green only for vehicles that arrive there. Until then it stays red, and the related lights stay green.

/// <summary>Written by <see cref="LightHandlerTriggerLightSystem"/>.</summary>
public struct LightTrigger
{
    /// <summary>The lights have been switched for the vehicle that asked.</summary>
    public bool Initialized;

    /// <summary>That vehicle has passed the node.</summary>
    public bool Passed;

    /// <summary>How far it has to get before the lights go back, in square metres.</summary>
    public float TriggerDistanceSQ;

    /// <summary>The light handler that turns green.</summary>
    public Entity SourceLightEntity;
}

/// <summary>In the node's buffer: a light handler that shows the opposite.</summary>
public struct LightTriggerRelatedEntity
{
    public Entity LightEntity;
}

/// <summary>Enabled on a node when a vehicle there asks for green.</summary>
public struct LightTriggerEnabledTag;

/// <summary>The vehicle that asks.</summary>
public struct LightTriggerBinding
{
    public Entity TriggerEntity;
}
