namespace Streethaul.Sim.Pedestrians;

/// <summary>There while somebody stands and talks. Times on the world's clock, in seconds.</summary>
public struct TalkComponent
{
    /// <summary>When the next gesture is due.</summary>
    public double SwitchTalkingTime;

    /// <summary>0 for never.</summary>
    public double StopTalkingTime;
}

/// <summary>On those who were placed in a talk area. They count as its people until they have walked off.</summary>
public struct TalkAreaComponent;
