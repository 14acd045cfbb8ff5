namespace Streethaul.Sim.Npc;

/// <summary>Plans its ways on the navigation mesh.</summary>
public struct PathAgent
{
    /// <summary>Seconds on the world's clock at which the last destination was taken.</summary>
    public float DestinationSeconds;

    /// <summary>Added to the destination, and again to every corner.</summary>
    public Vector3 Offset;

    /// <summary>Whose mesh.</summary>
    public int TypeID;
    public Vector3 WorldDestination;
}

/// <summary>Enabled while somebody waits for a way to a point.</summary>
public struct PathDestination
{
    public Vector3 WorldPoint;
    public float Tolerance;
}

/// <summary>Enabled while the way is to be planned.</summary>
public struct PathPlanning;

/// <summary>Enabled if there was no way. Says why.</summary>
public struct PathProblem
{
    public PathQueryStatus Value;
}

/// <summary>The corners of a way. The last one comes first, so that a corner that is reached can be taken off the end.</summary>
public record struct PathBufferElement(Vector3 Value)
{
    public static implicit operator PathBufferElement(Vector3 value) => new(value);
    public static implicit operator Vector3(PathBufferElement element) => element.Value;
}
