namespace Streethaul.Sim.Pedestrians;

/// <summary>Takes part in a crowd.</summary>
public struct CrowdAgent
{
    /// <summary>Half the width, in metres.</summary>
    public float Radius;
}

/// <summary>What a crowd does to somebody's way. Written by crowd avoidance, once a frame.</summary>
public struct AvoidanceSteeringData
{
    /// <summary>Where to turn.</summary>
    public Vector3 SteeringForce;

    /// <summary>Out of whatever is too close.</summary>
    public Vector3 PushForce;

    /// <summary>Height of the navigation mesh; 0 for none.</summary>
    public float TargetY;
}
