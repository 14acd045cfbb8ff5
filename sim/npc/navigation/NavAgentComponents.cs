namespace Streethaul.Sim.Npc;

/// <summary>Progress of a pedestrian on a planned path.</summary>
public struct NavAgentComponent
{
    /// <summary>Metres to the end of the path, in a straight line.</summary>
    public float RemainingDistance;
    public int PathIndex;

    /// <summary>1 while the pedestrian follows a path.</summary>
    public int HasPath;

    /// <summary>End of the path. Written before a path is requested.</summary>
    public Vector3 PathEndPosition;
    public float LastUpdateTimestamp;

    /// <summary>The car that last blocked the pedestrian.</summary>
    public Entity ObstacleEntity;
    public Vector3 LastObstaclePos;
}

/// <summary>The next corner of the pedestrian's path.</summary>
public struct NavAgentSteeringComponent
{
    public Vector3 SteeringTargetValue;

    /// <summary>1 while there is a corner to walk to.</summary>
    public int SteeringTarget;

    public readonly bool HasSteeringTarget => SteeringTarget == 1;

    /// <summary>Where the pedestrian walks now: to the next corner of his path, or without a path straight to his destination.</summary>
    public readonly Vector3 NextPlace(Vector3 destination) => HasSteeringTarget ? SteeringTargetValue : destination;
}

/// <summary>Enabled while the pedestrian follows a path, or waits for one, instead of walking straight to his destination.</summary>
public struct EnabledNavigationTag;

/// <summary>Enabled to request a path.</summary>
public struct UpdateNavTargetTag;

/// <summary>Enabled when the end of the path is reached, or can't be reached.</summary>
public struct AchievedNavTargetTag;

/// <summary>Marks pedestrians who plan paths on the navigation mesh.</summary>
public struct NavAgentTag;

/// <summary>The node for which a pedestrian with <see cref="PersistNavigationTag"/> last requested a path.</summary>
public struct PersistNavigationComponent
{
    public Entity CurrentEntity;
}
