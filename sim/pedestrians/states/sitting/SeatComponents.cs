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
    public static void AddBenchStateComponents(EntityCommandBuffer commands, Entity entity) =>
        commands.Run(entity, AddBenchStateComponents);

    public static void RemoveBenchStateComponents(EntityCommandBuffer commands, Entity entity) =>
        commands.Run(entity, RemoveBenchStateComponents);

    internal static void AddBenchStateComponents(EntityManager entities, Entity entity)
    {
        entities.Add<SeatAchievedTargetTag>(entity);
        entities.AddDisabled<BenchWaitForExitTag>(entity);
        entities.AddDisabled<BenchCustomMovementTag>(entity);
    }

    internal static void RemoveBenchStateComponents(EntityManager entities, Entity entity)
    {
        entities.Remove<BenchWaitForExitTag>(entity);
        entities.Remove<SeatAchievedTargetTag>(entity);
        entities.Remove<BenchCustomMovementTag>(entity);
    }
}
