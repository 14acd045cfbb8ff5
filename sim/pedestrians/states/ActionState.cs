namespace Streethaul.Sim.Pedestrians;

/// <summary>What a pedestrian is doing. Masks combine several values.</summary>
[Flags]
public enum ActionState
{
    Default = 0,
    AchievedTarget = 1,
    Idle = 2,
    MovingToNextTargetPoint = 4,
    WaitForGreenLight = 8,
    CrossingTheRoad = 16,
    ScaryRunning = 32,
    Sitting = 64,
    Talking = 128,
    Reset = 256,
}
