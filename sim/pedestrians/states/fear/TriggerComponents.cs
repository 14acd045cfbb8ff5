namespace Streethaul.Sim.Pedestrians;

/// <summary>A place that does something to the people near it.</summary>
public struct TriggerComponent
{
    public Vector3 Position;

    /// <summary>Square metres.</summary>
    public float TriggerDistanceSQ;
    public TriggerAreaType TriggerAreaType;
}

/// <summary>Notices such places.</summary>
public struct TriggerConsumerTag;

/// <summary>There while a place works in somebody; no other reaches him meanwhile.</summary>
public struct HasImpactTriggerTag;

/// <summary>Ends the impact. Without it, it lasts until somebody else ends it.</summary>
public struct ImpactTriggerData
{
    /// <summary>Seconds.</summary>
    public float Duration;

    /// <summary>On the world's clock, in seconds; 0 before the time has begun.</summary>
    public float EndTime;
}

/// <summary>Enabled while somebody has yet to take fright.</summary>
public struct ProcessScaryRunningTag
{
    public Vector3 TriggerPosition;
}

/// <summary>Enabled while somebody flees.</summary>
public struct ScaryRunningTag;
