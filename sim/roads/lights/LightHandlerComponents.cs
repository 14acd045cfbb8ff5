namespace Streethaul.Sim.Roads;

// A light handler is one group of a crossroad's lights, which all show the same. It is an entity with a buffer of its steps.

/// <summary>
/// Where a light handler is in its cycle. Written by <see cref="LightStartSyncTimeSystem"/> and <see cref="LightHandlerSwitchSystem"/>.
/// </summary>
public struct LightHandlerComponent
{
    public int CrossRoadIndex;

    /// <summary>When the state ends, in seconds of the world's time.</summary>
    public float NextSwitchTime;

    /// <summary>Sum of the durations in the buffer of states.</summary>
    public float CycleDuration;
    public int StateIndex;

    /// <summary>What cars and people obey.</summary>
    public LightState State;

    public LightHandlerComponent SetState(LightState state)
    {
        State = state;
        return this;
    }

    public LightHandlerComponent SetState(int state) => SetState((LightState)state);
}

/// <summary>One step of the cycle. A step of 0 seconds is never shown.</summary>
public struct LightHandlerStateElement
{
    public LightState LightState;
    public float Duration;
}

/// <summary>The crossroad's id plus the handler's index within it. Lamps listen under the same number.</summary>
public struct LightHandlerID
{
    public int Value;
}

/// <summary>There while somebody else says what the handler shows.</summary>
public struct LightHandlerOverrideStateTag;

/// <summary>Enabled until the handler has taken its phase from the world's clock.</summary>
public struct LightHandlerInitTag;

/// <summary>On a handler, enabled until its listeners know the new state; on a lamp frame, until its lamps show it.</summary>
public struct LightHandlerStateUpdateTag;
