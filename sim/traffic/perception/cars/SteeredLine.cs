using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Foretells where a vehicle will be: it steers for its waypoint, then for those behind it, and turns round its rear axle. It drives
/// straight on where it has no waypoint left.
/// </summary>
ref struct SteeredLine
{
    /// <summary>Metres from one place to the next.</summary>
    internal const float Step = 0.5f;

    /// <summary>Length of a part on which a vehicle turns, in metres.</summary>
    internal const float TurningStep = 1.2f;

    /// <summary>Metres from a waypoint at which a vehicle steers to the next one.</summary>
    const float Reached = 2;

    /// <summary>Metres by which a straight part leads farther. With inexact numbers, it could end just before that place.</summary>
    const float Beyond = 0.1f;

    /// <summary>Sine of the angle to its waypoint below which a vehicle drives straight on.</summary>
    const float StraightOn = 0.08f;

    /// <summary>Metres from its path at which a waypoint belongs to a lane change, or to a way round something.</summary>
    const float BesidePath = 2;

    // Shares of half a vehicle's length. With these values, the line fits best what cars, vans and buses do.

    /// <summary>How far the rear axle lies behind the vehicle's middle.</summary>
    internal const float RearAxle = 0.3f;

    /// <summary>How far the vehicle drives while it turns into a new direction.</summary>
    const float TurningDistance = 0.6f;

    /// <summary>Null if the line leads on no path.</summary>
    readonly PathGraphSystem.Singleton? graph;
    readonly bool backwards;

    /// <summary>Radians by which the vehicle turns on a metre at most.</summary>
    readonly float tightest;
    readonly int path;

    /// <summary>PERF: the waypoints of a path are only read if the line goes beyond the first one.</summary>
    ReadOnlySpan<RouteNodeData> nodes;
    int next, nextPath;
    Vector3 waypoint;
    bool hasArrived, hasTurned;

    /// <summary>Where the vehicle is after the metres that it has driven so far. It drives on along its direction.</summary>
    internal BodyOnGround Place { get; private set; }
    internal readonly bool Backwards => backwards;

    /// <summary>The direction in which the vehicle drives.</summary>
    internal readonly Vector3 Direction => backwards ? -Place.Forward : Place.Forward;

    SteeredLine(PathGraphSystem.Singleton? graph, in BodyOnGround place, bool backwards, int path, int next, int nextPath)
    {
        this.graph = graph;
        this.backwards = backwards;
        this.path = path;
        this.next = next;
        this.nextPath = nextPath;
        tightest = 1 / (backwards ? SmallestRadius.Backwards(place.Extents) : SmallestRadius.Forwards(place.Extents));
        Place = place;
    }

    /// <summary>The line of a vehicle that doesn't steer for anything.</summary>
    internal static SteeredLine Straight(in BodyOnGround place, bool backwards) =>
        new(graph: null, place, backwards, path: -1, next: -1, nextPath: -1) { hasArrived = true };

    /// <summary>The line on which a vehicle drives now: it may change lanes, or drive round something.</summary>
    internal static SteeredLine Now(PathGraphSystem.Singleton graph, in BodyOnGround place, in TrafficPathComponent path, int nextPath) =>
        new(graph, place, path.PathDirection == PathForwardType.Backward, path.CurrentGlobalPathIndex, path.LocalPathNodeIndex, nextPath)
        {
            waypoint = path.DestinationWayPoint.Flat(),
        };

    /// <summary>Finds the places in which a car will be one after the other if it follows its path. The first one is where it is.</summary>
    internal static void Ahead(PathGraphSystem.Singleton graph, in CarHashData car, Span<BodyOnGround> places)
    {
        var nodes = graph.GetRouteNodes(car.PathIndex);
        var next = Math.Clamp(car.LocalPathNodeIndex, 1, nodes.Length - 1);
        var backwards = nodes[next - 1].ForwardNodeDirectionType == PathForwardType.Backward;
        new SteeredLine(graph, BodyOnGround.Of(car), backwards, car.PathIndex, next, car.NextPathIndex)
        {
            nodes = nodes,
            waypoint = nodes[next].Position.Flat(),
        }.Fill(places);
    }

    /// <summary>Does the same for a car that backs up to a point.</summary>
    internal static void Back(in CarHashData car, Vector3 point, Span<BodyOnGround> places) =>
        new SteeredLine(graph: null, BodyOnGround.Of(car), backwards: !car.HasState(State.BacksUp), path: -1, next: -1, nextPath: -1)
        {
            waypoint = point.Flat(),
        }.Fill(places);

    /// <summary>The number of places on some metres.</summary>
    internal static int PlacesOn(float metres) => Math.Max((int)(metres / Step) + 1, 1);

    /// <summary>Whether a vehicle turns within the distance, or may do so because it gets to its next waypoint.</summary>
    internal static bool Turns(in TrafficPathComponent path, Vector3 position, Vector3 forward, float distance)
    {
        var offset = path.DestinationWayPoint - position;
        float aside = offset.X * forward.Z - offset.Z * forward.X, ahead = Vector3.Dot(offset, forward);
        return ahead < distance || MathF.Abs(aside) > StraightOn * ahead;
    }

    void Fill(Span<BodyOnGround> places)
    {
        places[0] = Place;
        for (var i = 1; i < places.Length; i++)
        {
            Turn(Step);
            DriveOn(Step);
            places[i] = Place;
        }
    }

    /// <summary>Moves the vehicle on by these metres.</summary>
    internal void DriveFor(float metres)
    {
        while (metres > 0)
        {
            var part = MathF.Min(Turn(MathF.Min(metres, TurningStep)), metres);
            DriveOn(part);
            metres -= part;
        }
    }

    /// <summary>Turns the vehicle towards its waypoint, and returns for how many metres it then drives straight on.</summary>
    /// <param name="metres">Metres that it needs to turn so far.</param>
    internal float Turn(float metres)
    {
        if (!HasWaypoint())
            return float.PositiveInfinity;
        // The vehicle turns by and by. So on each part, the line has the direction of the part's middle.
        var turning = hasTurned ? metres : metres / 2;
        hasTurned = true;
        var place = Place;
        var direction = Direction;
        var offset = PointToSteerFor() - place.Position;
        var length = offset.Length();
        var right = new Vector3(direction.Z, 0, -direction.X);
        var aside = Vector3.Dot(offset, right) / length;
        if (Vector3.Dot(offset, direction) < 0)
            aside = MathF.CopySign(1, aside);
        var isStraight = MathF.Abs(aside) < StraightOn;
        direction = isStraight
            ? offset / length
            : (direction + right * (turning * Math.Clamp(aside / (TurningDistance * place.Extents.Z), -tightest, tightest))).Normalized();
        var forward = backwards ? -direction : direction;
        var toAxle = RearAxle * place.Extents.Z;
        Place = place with { Position = place.Position + (forward - place.Forward) * toAxle, Forward = forward };
        return isStraight ? length - Reached + Beyond : metres;
    }

    internal void DriveOn(float metres) =>
        Place = Place with { Position = Place.Position + Direction * metres };

    /// <summary>Takes the next waypoint if this one is reached. Returns false if there is none.</summary>
    bool HasWaypoint()
    {
        while (!hasArrived && Vector3.DistanceSquared(waypoint, Place.Position) < Reached * Reached)
            hasArrived = !TakeNextWaypoint();
        return !hasArrived;
    }

    /// <summary>A vehicle that has got beside its lane first steers back onto it.</summary>
    readonly Vector3 PointToSteerFor() => nodes.IsEmpty || backwards
        ? waypoint
        : ReturnToLane.Find(nodes[next - 1].Position.Flat(), waypoint, Place.Position, Place.Forward, speed: 0) ?? waypoint;

    bool TakeNextWaypoint()
    {
        if (nodes.IsEmpty && !FindOnPath())
            return false;
        if (++next >= nodes.Length)
        {
            if (nextPath == -1 || !graph!.Exist(nextPath))
                return false;
            nodes = graph.GetRouteNodes(nextPath);
            nextPath = -1;
            next = 1;
        }
        waypoint = nodes[next].Position.Flat();
        return true;
    }

    /// <summary>Finds the vehicle's waypoint on its path. Returns false if the vehicle steers for a point beside it.</summary>
    bool FindOnPath()
    {
        if (graph is null)
            return false;
        nodes = graph.GetRouteNodes(path);
        if (next >= nodes.Length)
            return false;
        if (next < 1 || !ReturnToLane.IsLed(nodes[next - 1].Position, nodes[next].Position, waypoint))
            return Vector3.DistanceSquared(waypoint, nodes[next].Position.Flat()) < BesidePath * BesidePath;
        next--;
        return true;
    }
}
