using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Plans a path on the navigation mesh and tells the next corner. It never moves its object: other code does that, and follows the corners.
/// </summary>
public sealed class SteeredAgent : SceneComponent
{
    const float PlanEvery = 0.5f; // seconds
    const int NodeMax = 5000, IterationMax = 1000;
    static readonly Vector3 searchBox = new(2, 5, 2);

    /// <summary>
    /// Half the size of the box in which the mesh is searched for the point nearest to a destination. It is large, since a destination may
    /// lie where the agent has no room, such as between two lamps. The agent then gets as close as it can.
    /// </summary>
    static readonly Vector3 destinationSearchBox = new(10, 5, 10);

    readonly List<Vector3> corners = [];
    PathMeshQueryPointer? pointer;
    double plannedAt;
    Vector3 lastPosition;

    public NavigationAgentType Type { get; set; } = NavigationAgentType.Humanoid;

    /// <summary>The agent's current position. It has to be set in every frame by the code that moves the agent.</summary>
    public Vector3 NextPosition { get; set; }

    /// <summary>Metres per second, measured between the last two frames.</summary>
    public Vector3 Velocity { get; private set; }

    /// <summary>
    /// The distance to the destination at which the agent should stop, in metres. It is only stored here for the code that moves it.
    /// </summary>
    public float StoppingDistance { get; set; }

    public Vector3? Destination { get; private set; }

    /// <summary>Whether the destination can't be reached, so that the path ends before it.</summary>
    public bool HasPartialPath { get; private set; }

    public bool IsOnMesh => IsActiveAndEnabled && Locate(NextPosition, searchBox).IsValid;

    /// <summary>The next corner of the path, or the agent's own position if it has no path.</summary>
    public Vector3 SteeringTarget => corners.Count > 0 ? corners[0] : NextPosition;

    /// <summary>The length of the rest of the path, in metres.</summary>
    public float RemainingDistance
    {
        get
        {
            float distance = 0;
            var from = NextPosition;
            foreach (var corner in corners)
            {
                distance += Vector3.Distance(from, corner);
                from = corner;
            }
            return distance;
        }
    }

    /// <summary>
    /// Sets the destination. The path to a first destination is planned at once. If the destination changes, as with a moving target, the
    /// old path is used until the next regular planning.
    /// </summary>
    public void SetDestination(Vector3 destination)
    {
        var isFirst = Destination is null;
        Destination = destination;
        if (isFirst)
            Plan();
    }

    public void ResetPath()
    {
        Destination = null;
        HasPartialPath = false;
        corners.Clear();
    }

    /// <summary>Moves the agent to another place and removes its path.</summary>
    public void Warp(Vector3 position)
    {
        NextPosition = lastPosition = position;
        ResetPath();
    }

    protected internal override void TurnedOn()
    {
        NavigationMesh.Of(Host).Support(Type);
        NextPosition = lastPosition = Transform.Position;
    }

    protected internal override void TurnedOff() => ResetPath();

    protected internal override void EachFrame()
    {
        if (Host.Time.Delta > 0)
            Velocity = (NextPosition - lastPosition) / Host.Time.Delta;
        lastPosition = NextPosition;
        if (Destination is null)
            return;
        if (Host.Time.Now - plannedAt >= PlanEvery)
            Plan();
        while (corners.Count > 1 && Vector3.Distance(corners[0].OnGround(), NextPosition.OnGround()) < Type.Radius)
            corners.RemoveAt(0);
    }

    void Plan()
    {
        plannedAt = Host.Time.Now;
        corners.Clear();
        pointer ??= new PathMeshQueryPointer(new NavigationQuery(NavigationMesh.Of(Host), NodeMax));
        var end = Locate(Destination!.Value, destinationSearchBox);
        var status = pointer.FindPath(Locate(NextPosition, searchBox), end, IterationMax, out var path);
        HasPartialPath = (status & PathQueryStatus.PartialResult) != 0;
        foreach (var corner in path.Length > 1 ? path[1..] : path)
            corners.Add(corner.Position);
    }

    NavigationLocation Locate(Vector3 position, Vector3 extents) => NavigationMesh.Of(Host).MapLocation(position, extents, Type.Id);
}
