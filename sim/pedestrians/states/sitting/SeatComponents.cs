namespace Streethaul.Sim.Pedestrians;

public enum SitState
{
    MovingToEnter = 0,
    SittingIn = 1,
    Sitting = 2,
    SittingOut = 3,
    IdleAfterAchievedExit = 4,
}

/// <summary>The seat that somebody has taken. It is there until the seat is free again, also after he is gone.</summary>
public struct SeatSlotLinkedComponent : IOutlivesEntity
{
    /// <summary>Seconds on the world's clock.</summary>
    public float DeactivateTimestamp;
    public bool Exited;
    public SitState SitState;

    /// <summary>The bench's node.</summary>
    public Entity SeatEntity;
    public int SeatIndex;
    public Vector3 SeatPosition;
    public Quaternion SeatRotation;

    /// <summary>Before the bench.</summary>
    public Vector3 EnterSeatPosition;
}

/// <summary>Enabled until somebody has stood up.</summary>
public struct BenchWaitForExitTag;

/// <summary>Enabled when somebody has got to his seat, or away from it.</summary>
public struct SeatAchievedTargetTag;

/// <summary>Enabled while somebody sits down or gets up.</summary>
public struct BenchCustomMovementTag;

public static class BenchStateExtension
{
    public static void AddBenchStateComponents(EntityCommandBuffer commands, Entity entity)
    {
        commands.Add<BenchWaitForExitTag>(entity);
        commands.Add<SeatAchievedTargetTag>(entity);
        commands.Add<BenchCustomMovementTag>(entity);
        commands.SetEnabled<BenchWaitForExitTag>(entity, false);
        commands.SetEnabled<BenchCustomMovementTag>(entity, false);
    }

    public static void RemoveBenchStateComponents(EntityCommandBuffer commands, Entity entity)
    {
        commands.Remove<BenchWaitForExitTag>(entity);
        commands.Remove<SeatAchievedTargetTag>(entity);
        commands.Remove<BenchCustomMovementTag>(entity);
    }
}
