namespace Streethaul.Sim.Traffic;

/// <summary>What a car has found with its last cast, and when it casts next.</summary>
public struct TrafficRaycastObstacleComponent
{
    public bool HasObstacle;

    /// <summary>None until the collider that was hit is traced back to its entity, or if it has none.</summary>
    public Entity ObstacleEntity;

    /// <summary>Simulation time in seconds.</summary>
    public float NextCastTime;

    /// <summary>How far the box went before it hit something.</summary>
    public float Distance;

    /// <summary>Set while the car gets round the very thing that it sees.</summary>
    public bool IgnoreTarget;
    public RaycastDirFlags RaycastDirFlags;

    /// <summary>Distance from the car's pivot to where the box starts.</summary>
    public float CastOffset;

    /// <summary>The scene's collider that was hit, or 0.</summary>
    public int ColliderInstanceID;
}

/// <summary>On which side a car also looks along itself.</summary>
public enum RaycastDirFlags : byte
{
    Default = 0,
    LateralLeft = 1,
    LateralRight = 2,
}

/// <summary>Asks for one cast. Whoever casts switches it off.</summary>
public struct TrafficRaycastTag;

/// <summary>Marks what no car can foresee from the road graph: other cars cast when one of these is near and ahead.</summary>
public struct TrafficCustomRaycastTargetTag;
