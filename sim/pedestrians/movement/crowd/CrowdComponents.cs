namespace Streethaul.Sim.Pedestrians;

/// <summary>Marks the pedestrians and cars that take part in crowd avoidance.</summary>
public struct CrowdAgent
{
    /// <summary>Half the width, in metres.</summary>
    public float Radius;
}

/// <summary>
/// Where a pedestrian in a crowd is and wants to go. These are copies, since other systems change the originals while a worker calculates
/// the forces.
/// </summary>
public struct CrowdIntent
{
    public Vector3 Position;

    /// <summary>The next point for which the pedestrian heads.</summary>
    public Vector3 Target;

    // The ends of the path between two nodes.
    public Vector3 PathStart, PathEnd;
    public Entity Node;

    /// <summary>Metres; infinite if the pedestrian heads for no node.</summary>
    public float PathWidth;

    /// <summary>Whether the pedestrian stands, for instance at a red light.</summary>
    public bool Stands;
    public bool CrossesRoad;

    /// <summary>Whether the target is the next point of a path between the cars.</summary>
    public bool IsLed;
}

/// <summary>The forces of a crowd on a pedestrian. <see cref="AvoidanceJob"/> calculates them once a frame.</summary>
public struct AvoidanceSteeringData
{
    /// <summary>Turns the pedestrian.</summary>
    public Vector3 SteeringForce;

    /// <summary>Pushes the pedestrian away from what is too close.</summary>
    public Vector3 PushForce;

    /// <summary>Height of the navigation mesh under the pedestrian, in metres; 0 if there is none.</summary>
    public float TargetY;

    /// <summary>PERF: true if nobody is so near that the pedestrian could meet him. Then nobody has to search the others again.</summary>
    public bool IsAlone;
}
