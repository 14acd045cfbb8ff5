namespace Streethaul.Sim.Npc;

/// <summary>Where somebody is on a planned path.</summary>
public struct NavAgentComponent
{
    /// <summary>Metres to the path's end.</summary>
    public float RemainingDistance;
    public int PathIndex;

    /// <summary>1 while a path is followed.</summary>
    public int HasPath;

    /// <summary>Where to. Written before a plan is asked for.</summary>
    public Vector3 PathEndPosition;
    public float LastUpdateTimestamp;

    /// <summary>The car that was last in the way.</summary>
    public Entity ObstacleEntity;
    public Vector3 LastObstaclePos;
}

/// <summary>The corner of the path to which somebody walks now.</summary>
public struct NavAgentSteeringComponent
{
    public Vector3 SteeringTargetValue;

    /// <summary>1 while there is one.</summary>
    public int SteeringTarget;

    public readonly bool HasSteeringTarget => SteeringTarget == 1;
}

/// <summary>Enabled while somebody follows a path rather than walk straight to the destination.</summary>
public struct EnabledNavigationTag;

/// <summary>Enabled to ask for a path.</summary>
public struct UpdateNavTargetTag;

/// <summary>Enabled when the path's end is reached, or can't be.</summary>
public struct AchievedNavTargetTag;

/// <summary>Finds its way on the navigation mesh.</summary>
public struct NavAgentTag;

/// <summary>The node to which somebody who always walks planned paths last asked for one.</summary>
public struct PersistNavigationComponent
{
    public Entity CurrentEntity;
}
