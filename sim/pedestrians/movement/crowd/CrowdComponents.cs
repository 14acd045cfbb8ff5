namespace Streethaul.Sim.Pedestrians;

/// <summary>Marks a pedestrian who keeps clear of others in a crowd.</summary>
public struct CrowdAgent
{
    /// <summary>Half the width, in metres.</summary>
    public float Radius;
}

/// <summary>The forces of a crowd on a pedestrian. Written once a frame by <see cref="CrowdAvoidanceSystem"/>.</summary>
public struct AvoidanceSteeringData
{
    /// <summary>Turns the pedestrian.</summary>
    public Vector3 SteeringForce;

    /// <summary>Pushes the pedestrian away from what is too close.</summary>
    public Vector3 PushForce;

    /// <summary>Height of the navigation mesh; 0 for none.</summary>
    public float TargetY;
}
