namespace Streethaul.Sim.Npc;

/// <summary>Lets an entity plan paths on the navigation mesh.</summary>
public struct PathAgent
{
    /// <summary>World time in seconds at which the last destination was accepted.</summary>
    public float DestinationSeconds;

    /// <summary>Added to the destination before the path is planned, and to each corner of the finished path.</summary>
    public Vector3 Offset;

    /// <summary>The agent type, which decides the mesh to use.</summary>
    public int TypeID;
    public Vector3 WorldDestination;
}

/// <summary>Enabled while the agent waits for a path to a point.</summary>
public struct PathDestination
{
    public Vector3 WorldPoint;

    /// <summary>Has no effect.</summary>
    public float Tolerance;
}

/// <summary>Enabled while the path has yet to be planned.</summary>
public struct PathPlanning;

/// <summary>Enabled if no path was found. Says why.</summary>
public struct PathProblem
{
    public PathQueryStatus Value;
}

/// <summary>A corner of a path. The buffer is in reverse order, so that reached corners are removed from its end.</summary>
public record struct PathBufferElement(Vector3 Value)
{
    public static implicit operator PathBufferElement(Vector3 value) => new(value);
    public static implicit operator Vector3(PathBufferElement element) => element.Value;
}
