using System.Runtime.CompilerServices;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>The line on which a car drives next, as straight parts. It turns towards its waypoint and then follows its path.</summary>
ref struct LineAhead
{
    const int MostParts = 8;

    /// <summary>Metres on which a car turns into a new direction.</summary>
    const float TurningDistance = 2.7f;

    /// <summary>Length of a part on which the car turns, in metres.</summary>
    const float TurningStep = 1.2f;

    /// <summary>Sine of the angle to its waypoint below which a car drives straight on.</summary>
    const float StraightOn = 0.08f;

    /// <summary>Metres from a waypoint at which a car steers to the next one.</summary>
    const float Reached = 1.5f;

    /// <summary>Metres from its path at which a waypoint belongs to a lane change, or to a way round something.</summary>
    const float BesidePath = 2;

    readonly PathGraphSystem.Singleton graph;
    readonly float tightestBend;
    Parts parts;
    int count;

    /// <summary>PERF: the waypoints of a path are only read if the line goes beyond the first one.</summary>
    ReadOnlySpan<RouteNodeData> nodes;
    int path, next, nextPath;
    Vector3 waypoint;

    record struct Part(Vector3 Start, Vector3 Forward, float Length);

    [InlineArray(MostParts)]
    struct Parts
    {
        Part first;
    }

    /// <summary>The line for the given distance. Its last part goes on beyond that.</summary>
    internal LineAhead(
        PathGraphSystem.Singleton graph,
        scoped in TrafficPathComponent path,
        int nextPath,
        scoped in BodyOnGround car,
        float distance)
    {
        Vector3 position = car.Position, forward = car.Forward;
        this.graph = graph;
        tightestBend = SmallestRadius.Forwards(car.Extents);
        waypoint = path.DestinationWayPoint.Flat();
        this.path = path.CurrentGlobalPathIndex;
        next = path.LocalPathNodeIndex;
        this.nextPath = nextPath;
        while (distance > 0 && count < MostParts)
        {
            var length = Turn(position, ref forward, distance);
            parts[count++] = new Part(position, forward, length);
            position += forward * length;
            distance -= length;
        }
    }

    /// <summary>Whether the car turns within the distance, or may do so because it gets to its next waypoint.</summary>
    internal static bool Turns(in TrafficPathComponent path, Vector3 position, Vector3 forward, float distance)
    {
        var offset = path.DestinationWayPoint - position;
        float aside = offset.X * forward.Z - offset.Z * forward.X, ahead = Vector3.Dot(offset, forward);
        return ahead < distance || MathF.Abs(aside) > StraightOn * ahead;
    }

    /// <summary>Whether a car on this line touches the other one within a time, if that one drives straight on.</summary>
    internal readonly bool Touches(in BodyOnGround car, BodyOnGround other, float time)
    {
        var speed = car.Velocity.Length();
        for (var i = 0; i < count && time > 0; i++)
        {
            var part = parts[i];
            var duration = i == count - 1 ? time : MathF.Min(part.Length / speed, time);
            if (new BodyOnGround(part.Start, part.Forward, car.Extents, part.Forward * speed).Touches(other, duration))
                return true;
            other = other with { Position = other.Position + other.Velocity * duration };
            time -= duration;
        }
        return false;
    }

    /// <summary>Whether the car covers a place on its way.</summary>
    /// <param name="distance">Metres that the car drives.</param>
    /// <param name="margin">Metres that count as covered round the car.</param>
    internal readonly bool Covers(Vector3 place, Vector3 extents, float distance, float margin)
    {
        for (var i = 0; i < count && distance > 0; i++)
        {
            ref readonly var part = ref parts[i];
            var length = i == count - 1 ? distance : MathF.Min(part.Length, distance);
            var offset = place - part.Start;
            var ahead = Vector3.Dot(offset, part.Forward);
            if (ahead > -extents.Z - margin
                && ahead < length + extents.Z + margin
                && MathF.Abs(offset.X * part.Forward.Z - offset.Z * part.Forward.X) < extents.X + margin)
                return true;
            distance -= length;
        }
        return false;
    }

    /// <summary>Turns towards the waypoint, and returns for how many metres the car then drives straight on.</summary>
    float Turn(Vector3 position, ref Vector3 forward, float distance)
    {
        var offset = waypoint - position;
        while (offset.LengthSquared() < Reached * Reached)
        {
            if (!TakeNextWaypoint())
                return distance;
            offset = waypoint - position;
        }
        var length = offset.Length();
        var right = new Vector3(forward.Z, 0, -forward.X);
        var aside = Vector3.Dot(offset, right) / length;
        if (Vector3.Dot(offset, forward) < 0)
            aside = MathF.CopySign(1, aside);
        if (MathF.Abs(aside) < StraightOn)
        {
            forward = offset / length;
            return length;
        }
        var tightest = TurningStep / tightestBend;
        forward = (forward + right * Math.Clamp(aside * TurningStep / TurningDistance, -tightest, tightest)).Normalized();
        return TurningStep;
    }

    bool TakeNextWaypoint()
    {
        if (nodes.IsEmpty)
        {
            nodes = graph.GetRouteNodes(path);
            if (next >= nodes.Length)
                nextPath = next = -1;
            else if (next > 0 && WayBack.IsLed(nodes[next - 1].Position, nodes[next].Position, waypoint))
                next--;
            else if (Vector3.DistanceSquared(waypoint, nodes[next].Position.Flat()) > BesidePath * BesidePath)
                nextPath = next = -1;
        }
        if (next == -1)
            return false;
        if (++next >= nodes.Length)
        {
            if (nextPath == -1 || !graph.Exist(nextPath))
            {
                next = -1;
                return false;
            }
            nodes = graph.GetRouteNodes(nextPath);
            nextPath = -1;
            next = 1;
        }
        waypoint = nodes[next].Position.Flat();
        return true;
    }
}
