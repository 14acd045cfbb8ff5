namespace Streethaul.Sim.Traffic;

/// <summary>What a car's last cast has hit, and when the car casts next.</summary>
public struct TrafficRaycastObstacleComponent
{
    public bool HasObstacle;

    /// <summary>Null if the collider that was hit has no entity, or if its entity isn't known yet.</summary>
    public Entity ObstacleEntity;

    /// <summary>Simulation time in seconds.</summary>
    public float NextCastTime;

    /// <summary>Metres that the box moved before it hit something.</summary>
    public float Distance;

    /// <summary>Set while the car needn't stop for what its cast has hit, for example because it drives round it.</summary>
    public bool IgnoreTarget;
    public RaycastDirFlags RaycastDirFlags;

    /// <summary>Metres from the car's pivot to the start of the cast.</summary>
    public float CastOffset;

    /// <summary>The instance id of the scene's collider that was hit, or 0.</summary>
    public int ColliderInstanceID;
}

/// <summary>The side of the car along which it makes a second cast.</summary>
public enum RaycastDirFlags : byte
{
    Default = 0,
    LateralLeft = 1,
    LateralRight = 2,
}

/// <summary>Requests one cast. The system that casts disables it.</summary>
public struct TrafficRaycastTag;

/// <summary>Marks obstacles that the road graph doesn't show. Other cars cast when one of these is near and ahead.</summary>
public struct TrafficCustomRaycastTargetTag;
