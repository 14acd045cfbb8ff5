namespace Streethaul.Sim.Roads;

// A light handler is one light group of a junction. All its lights show the same. It is an entity with a buffer of the steps of its cycle.

/// <summary>The current step of a light handler.</summary>
public struct LightHandlerComponent
{
    public int CrossRoadIndex;

    /// <summary>When the state ends, in seconds of the world's time.</summary>
    public float NextSwitchTime;

    /// <summary>Sum of the durations in the buffer of states.</summary>
    public float CycleDuration;
    public int StateIndex;

    /// <summary>What cars and pedestrians obey.</summary>
    public LightState State;

    public LightHandlerComponent SetState(LightState state)
    {
        State = state;
        return this;
    }

    public LightHandlerComponent SetState(int state) => SetState((LightState)state);
}

/// <summary>One step of the cycle. A step of 0 seconds is skipped.</summary>
public struct LightHandlerStateElement
{
    public LightState LightState;
    public float Duration;
}

/// <summary>The junction's id plus the handler's index in it. Lamps find their handler by this number.</summary>
public struct LightHandlerID
{
    public int Value;
}

/// <summary>Exists while the handler's state is set from outside, and not by its cycle.</summary>
public struct LightHandlerOverrideStateTag;

/// <summary>Enabled until the handler's step is calculated from the world's time: at the start, and after a forced state.</summary>
public struct LightHandlerInitTag;

/// <summary>On a handler, enabled until its listeners know the new state; on a lamp frame, until its lamps show the state.</summary>
public struct LightHandlerStateUpdateTag;
