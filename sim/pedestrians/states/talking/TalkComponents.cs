namespace Streethaul.Sim.Pedestrians;

/// <summary>Present while a pedestrian stands and talks. Times are world time, in seconds.</summary>
public struct TalkComponent
{
    /// <summary>Time of the next gesture.</summary>
    public double SwitchTalkingTime;

    /// <summary>0 to talk for ever.</summary>
    public double StopTalkingTime;
}

/// <summary>Marks pedestrians who spawned in a talk area. It is removed when their talk ends.</summary>
public struct TalkAreaComponent;
