namespace Streethaul.Sim.Pedestrians;

/// <summary>What a pedestrian is doing. Masks combine several values.</summary>
[Flags]
public enum ActionState
{
    Default = 0,

    /// <summary>Changes only which states may follow. Nothing in the city requests it.</summary>
    AchievedTarget = 1,
    Idle = 2,
    MovingToNextTargetPoint = 4,
    WaitForGreenLight = 8,
    CrossingTheRoad = 16,
    ScaryRunning = 32,
    Sitting = 64,
    Talking = 128,

    /// <summary>Makes the pedestrian head for his target again. He keeps his present state.</summary>
    Reset = 256,
}
