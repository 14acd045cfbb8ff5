using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Plans the way of somebody who moves by other means, and tells him where to turn next. It never moves its object.</summary>
public sealed class SteeredAgent : SceneComponent
{
    const float PlanEvery = 0.5f; // seconds
    const int NodeMax = 5000, IterationMax = 1000;
    static readonly Vector3 reach = new(2, 5, 2);

    /// <summary>Who hides where the agent has no room, between lamps or in a gateway, is approached as far as it goes.</summary>
    static readonly Vector3 destinationReach = new(10, 5, 10);

    readonly List<Vector3> corners = [];
    PathMeshQueryPointer? pointer;
    double plannedAt;
    Vector3 lastPosition;

    public NavigationAgentType Type { get; set; } = NavigationAgentType.Humanoid;

    /// <summary>Where the agent is now. Whoever moves it says so.</summary>
    public Vector3 NextPosition { get; set; }

    /// <summary>Metres a second, from where the agent was a frame ago.</summary>
    public Vector3 Velocity { get; private set; }

    /// <summary>Metres before the destination at which whoever moves the agent lets him stop.</summary>
    public float StoppingDistance { get; set; }

    public Vector3? Destination { get; private set; }

    /// <summary>The way ends before the destination, which can't be reached.</summary>
    public bool HasPartialPath { get; private set; }

    public bool IsOnMesh => IsActiveAndEnabled && Locate(NextPosition, reach).IsValid;

    /// <summary>The next corner; without a way, where the agent is.</summary>
    public Vector3 SteeringTarget => corners.Count > 0 ? corners[0] : NextPosition;

    /// <summary>Metres, along all corners.</summary>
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

    /// <summary>A first destination is planned at once; a new one, as a moving target gives, at the next turn.</summary>
    public void SetDestination(Vector3 destination)
    {
        bool isFirst = Destination is null;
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

    /// <summary>Places the agent elsewhere, without a way.</summary>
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
        var status = pointer.FindWay(Locate(NextPosition, reach), Locate(Destination!.Value, destinationReach), IterationMax, out var way);
        HasPartialPath = (status & PathQueryStatus.PartialResult) != 0;
        foreach (var corner in way.Length > 1 ? way[1..] : way)
            corners.Add(corner.Position);
    }

    NavigationLocation Locate(Vector3 position, Vector3 extents) => NavigationMesh.Of(Host).MapLocation(position, extents, Type.Id);
}
