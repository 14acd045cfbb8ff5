using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds a line that leads a car past what blocks its lane, over the oncoming lane if necessary, and back onto its own.
/// </summary>
readonly struct PassingLineFinder
{
    /// <summary>The part of the lane in which the car would touch something, in metres ahead of the car.</summary>
    internal readonly record struct Blocked(float First, float Last)
    {
        public float Middle => (First + Last) / 2;
    }

    const float LaneWidth = 3.5f; // metres

    /// <summary>Metres between two places at which the ground is checked.</summary>
    const float Step = 1;

    /// <summary>Metres ahead of the car up to which the ground is checked.</summary>
    const float Farthest = 50;

    /// <summary>Metres between two points of the line.</summary>
    const float LineStep = 0.5f;

    /// <summary>
    /// Metres after the blocked part in which the car returns to its lane. They have to be free, or the car would drive into a queue there.
    /// </summary>
    const float ReturnDistance = 9;

    /// <summary>Metres that stay free on each side of the car.</summary>
    const float Clearance = 1;

    /// <summary>Metres that stay free on each side where the street is too narrow for more. The car then drives at walking pace.</summary>
    const float LeastClearance = 0.3f;

    internal required PathGraphSystem.Singleton Graph { get; init; }
    internal required FreeGround Ground { get; init; }
    internal required Entity Car { get; init; }
    internal required Vector3 Extents { get; init; }
    internal required RoadAhead Road { get; init; }

    /// <summary>Returns false if nothing blocks the lane, or if the lane stays blocked as far as it is checked.</summary>
    internal bool FindBlocked(out Blocked blocked)
    {
        float first = -1, last = -1;
        bool isOver = false;
        for (float metres = Step; !isOver && metres <= Farthest && Road.TryFind(metres, out var place); metres += Step)
            if (!IsFree(place, aside: 0, clearance: 0))
            {
                first = first < 0 ? metres : first;
                last = metres;
            }
            else
                isOver = first >= 0 && metres - last >= ReturnDistance;
        blocked = new Blocked(first, last);
        return isOver;
    }

    /// <summary>Returns the line nearest to the car's lane, or null if the street is too narrow.</summary>
    internal PassingLine? FindLine(Blocked blocked) => FindLine(blocked, Clearance) ?? FindLine(blocked, LeastClearance);

    PassingLine? FindLine(Blocked blocked, float clearance)
    {
        const float step = 0.25f;
        if (!Road.TryFind(blocked.Middle, out var middle))
            return null;
        var (left, right) = WidthBeside(middle);
        for (float aside = step; aside <= MathF.Max(left, right); aside += step)
        {
            if (aside <= left && IsFreeBeside(blocked, aside, clearance))
                return Draw(blocked, middle, aside, clearance);
            if (aside <= right && IsFreeBeside(blocked, -aside, clearance))
                return Draw(blocked, middle, -aside, clearance);
        }
        return null;
    }

    /// <summary>Metres by which the car can leave the middle of its lane without leaving the asphalt.</summary>
    (float Left, float Right) WidthBeside(in RoadAhead.Place place)
    {
        float own = MathF.Max(0, LaneWidth / 2 - Extents.X);
        int oncoming = Graph.GetOppositePath(place.Path);
        if (oncoming == -1)
            return (own, own);
        float distance = Vector3.Dot(Graph.GetClosestPoint(oncoming, place.Position) - place.Position, place.Left);
        return (MathF.Max(own, own + distance), MathF.Max(own, own - distance));
    }

    bool IsFreeBeside(Blocked blocked, float aside, float clearance)
    {
        for (float metres = blocked.First; metres <= blocked.Last; metres += Step)
            if (!Road.TryFind(metres, out var place) || !IsFree(place, aside, clearance))
                return false;
        return true;
    }

    /// <param name="aside">Metres to the left.</param>
    bool IsFree(in RoadAhead.Place place, float aside, float clearance) =>
        Ground.HasRoomFor(
            Car,
            place.Position + place.Left * aside,
            Rotations.Look(place.Direction),
            Extents + new Vector3(clearance, 0, 0));

    PassingLine Draw(Blocked blocked, in RoadAhead.Place middle, float aside, float clearance)
    {
        var line = new List<RoadAhead.Place>();
        for (float metres = LineStep; metres <= blocked.Last + ReturnDistance && Road.TryFind(metres, out var place); metres += LineStep)
        {
            float share = metres < blocked.First ? metres / blocked.First
                : metres > blocked.Last ? 1 - (metres - blocked.Last) / ReturnDistance
                : 1;
            line.Add(place with { Position = place.Position + place.Left * (aside * Smooth(share)) });
        }
        return new PassingLine(line, OncomingLaneAt(middle.Position + middle.Left * aside, middle.Path), clearance < Clearance);
    }

    static float Smooth(float share) => share * share * (3 - 2 * share);

    int OncomingLaneAt(Vector3 place, int path)
    {
        int oncoming = Graph.GetOppositePath(path);
        bool isOnLane = oncoming != -1 && Vector3.Distance(Graph.GetClosestPoint(oncoming, place), place) < LaneWidth / 2 + Extents.X;
        return isOnLane ? oncoming : -1;
    }
}
