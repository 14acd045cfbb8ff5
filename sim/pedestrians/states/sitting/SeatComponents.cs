namespace Streethaul.Sim.Pedestrians;

/// <summary>How far a pedestrian has come with his rest on a bench.</summary>
public enum SitState
{
    /// <summary>He walks to the place in front of his seat.</summary>
    MovingToEnter = 0,

    /// <summary>He sits down.</summary>
    SittingIn = 1,
    Sitting = 2,

    /// <summary>He gets up, and returns to the place in front of his seat.</summary>
    SittingOut = 3,

    /// <summary>He stands there for a moment before he walks on.</summary>
    IdleAfterAchievedExit = 4,
}

/// <summary>The seat that a pedestrian has reserved. This component outlives the pedestrian, so that the seat is always released.</summary>
public struct SeatSlotLinkedComponent : IOutlivesEntity
{
    /// <summary>World time in seconds at which the pedestrian may get up, and later at which he may walk on.</summary>
    public float DeactivateTimestamp;

    /// <summary>Whether the pedestrian has got up and stands.</summary>
    public bool Exited;
    public SitState SitState;

    /// <summary>The node of the bench.</summary>
    public Entity SeatEntity;
    public int SeatIndex;
    public Vector3 SeatPosition;
    public Quaternion SeatRotation;

    /// <summary>Place in front of the seat.</summary>
    public Vector3 EnterSeatPosition;
}

/// <summary>Enabled after the pedestrian has left his seat, until his animation shows that he stands.</summary>
public struct BenchWaitForExitTag;

/// <summary>Disabled while the pedestrian moves between his seat and the place in front of it.</summary>
public struct SeatAchievedTargetTag;

/// <summary>Enabled from the moment when the pedestrian begins to sit down.</summary>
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
