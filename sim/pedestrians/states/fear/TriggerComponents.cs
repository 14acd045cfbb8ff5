namespace Streethaul.Sim.Pedestrians;

/// <summary>An area that affects the pedestrians in it.</summary>
public struct TriggerComponent
{
    public Vector3 Position;

    /// <summary>Square metres.</summary>
    public float TriggerDistanceSQ;
    public TriggerAreaType TriggerAreaType;
}

/// <summary>Marks pedestrians whom trigger areas can affect.</summary>
public struct TriggerConsumerTag;

/// <summary>Present while a trigger area affects the pedestrian. Other areas don't affect him meanwhile.</summary>
public struct HasImpactTriggerTag;

/// <summary>Ends the effect after a time. Without this component, another system has to end it.</summary>
public struct ImpactTriggerData
{
    /// <summary>Seconds.</summary>
    public float Duration;

    /// <summary>World time, in seconds; 0 before the countdown has begun.</summary>
    public float EndTime;
}

/// <summary>Enabled until the pedestrian reacts to what frightened him.</summary>
public struct ProcessScaryRunningTag
{
    public Vector3 TriggerPosition;
}

/// <summary>Enabled while the pedestrian flees.</summary>
public struct ScaryRunningTag;
