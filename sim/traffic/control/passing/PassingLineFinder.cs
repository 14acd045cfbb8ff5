using Streethaul.Engine;
using Streethaul.Sim.Npc;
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
        public bool IsNothing => Last == 0;

        /// <summary>Returns the same part for a car that has backed up by some metres.</summary>
        public Blocked After(float back) => IsNothing ? this : new(First + back, Last + back);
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

    /// <summary>Metres of each pavement that the car uses in a street with a single lane.</summary>
    const float Pavement = 3;

    /// <summary>Metres round the middle of a person, with room for a step.</summary>
    const float PersonRadius = 0.6f;

    internal required PathGraphSystem.Singleton Graph { get; init; }
    internal required OncomingLanes Oncoming { get; init; }
    internal required FreeGround Ground { get; init; }
    internal required Entity Car { get; init; }
    internal required Vector3 Extents { get; init; }
    internal required RoadAhead Road { get; init; }

    /// <summary>Whether a person stands in the way. Others may stand beside him then.</summary>
    internal required bool PassesPeople { get; init; }
    internal required MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? People { get; init; }
    internal required PhysicsWorld? Physics { get; init; }

    /// <summary>Returns the metres that a car of this size needs between two vehicles to return to its lane.</summary>
    internal static float GapToReturn(Vector3 extents) => 2 * extents.Z + ReturnDistance + Step;

    /// <summary>Returns false if nothing blocks the lane, or if the lane stays blocked as far as it is checked.</summary>
    internal bool FindBlocked(out Blocked blocked)
    {
        float first = 0, last = 0;
        var isOver = false;
        for (var metres = Step; !isOver && metres <= Farthest && Road.TryFind(metres, out var place); metres += Step)
            if (!IsFree(place, aside: 0, clearance: 0))
            {
                first = first == 0 ? metres : first;
                last = metres;
            }
            else
                isOver = first > 0 && metres - last >= ReturnDistance;
        blocked = new Blocked(first, last);
        return isOver;
    }

    /// <summary>Returns the line nearest to the car's lane, or null if the street is too narrow.</summary>
    internal PassingLine? FindLine(Blocked blocked)
    {
        if (blocked.IsNothing)
            return OwnLane();
        if (!Road.TryFind(blocked.Middle, out var middle))
            return null;
        var lanes = LanesBeside(middle);
        return FindLine(blocked, middle, lanes, Clearance)
            ?? FindLine(blocked, middle, lanes, LeastClearance)
            ?? FindLineOverPavement(blocked, middle, lanes);
    }

    /// <summary>In a street with a single lane, the car drives over the pavement if nobody is there, and no lamp or tree.</summary>
    PassingLine? FindLineOverPavement(Blocked blocked, in RoadAhead.Place middle, List<int> lanes)
    {
        var hasOtherWay = lanes.Count > 0 || Graph.GetIntersectedPaths(middle.Path).Length > 0;
        return !hasOtherWay && FindLine(blocked, middle, lanes, LeastClearance, Pavement) is { } line && line.Places.TrueForAll(IsClear)
            ? line
            : null;
    }

    bool IsClear(RoadAhead.Place place)
    {
        var rotation = Rotations.Look(place.Direction);
        return !IsAnybodyOn(place.Position, rotation, Extents)
            && !(Physics is not null && ObjectsOnGround.IsAnythingOn(Physics, place.Position, rotation, Extents));
    }

    /// <summary>Returns a line that leads the car back into the middle of its own lane.</summary>
    PassingLine OwnLane()
    {
        var line = new List<RoadAhead.Place>();
        for (var metres = LineStep; metres <= ReturnDistance + 2 * Extents.Z && Road.TryFind(metres, out var place); metres += LineStep)
            line.Add(place);
        return new PassingLine(line, -1, IsSlow: true);
    }

    /// <param name="pavement">Metres of each pavement that may be used.</param>
    PassingLine? FindLine(Blocked blocked, in RoadAhead.Place middle, List<int> lanes, float clearance, float pavement = 0)
    {
        const float step = 0.25f;
        var (left, right) = WidthBeside(middle, lanes);
        left += pavement;
        right += pavement;
        for (var aside = step; aside <= MathF.Max(left, right); aside += step)
        {
            if (aside <= left && IsFreeBeside(blocked, aside, clearance))
                return Draw(blocked, middle, lanes, aside, clearance);
            if (aside <= right && IsFreeBeside(blocked, -aside, clearance))
                return Draw(blocked, middle, lanes, -aside, clearance);
        }
        return null;
    }

    /// <summary>Metres by which the car can leave the middle of its lane without leaving the asphalt.</summary>
    (float Left, float Right) WidthBeside(in RoadAhead.Place place, List<int> lanes)
    {
        var own = MathF.Max(0, LaneWidth / 2 - Extents.X);
        float left = own, right = own;
        foreach (var lane in lanes)
        {
            var distance = Vector3.Dot(Graph.GetClosestPoint(lane, place.Position) - place.Position, place.Left);
            left = MathF.Max(left, own + distance);
            right = MathF.Max(right, own - distance);
        }
        return (left, right);
    }

    bool IsFreeBeside(Blocked blocked, float aside, float clearance)
    {
        for (var metres = blocked.First; metres <= blocked.Last; metres += Step)
            if (!Road.TryFind(metres, out var place) || !IsFree(place, aside, clearance))
                return false;
        return true;
    }

    /// <param name="aside">Metres to the left.</param>
    bool IsFree(in RoadAhead.Place place, float aside, float clearance)
    {
        var position = place.Position + place.Left * aside;
        var rotation = Rotations.Look(place.Direction);
        var extents = Extents + new Vector3(clearance, 0, 0);
        return Ground.HasRoomFor(Car, position, rotation, extents)
            && !(PassesPeople && IsAnybodyOn(position, rotation, extents));
    }

    bool IsAnybodyOn(Vector3 position, Quaternion rotation, Vector3 extents) =>
        People is not null && PeopleOnGround.IsAnybodyOn(People, position, rotation, extents + new Vector3(PersonRadius));

    PassingLine Draw(Blocked blocked, in RoadAhead.Place middle, List<int> lanes, float aside, float clearance)
    {
        var line = new List<RoadAhead.Place>();
        for (var metres = LineStep; metres <= blocked.Last + ReturnDistance && Road.TryFind(metres, out var place); metres += LineStep)
        {
            var share = metres < blocked.First ? metres / blocked.First
                : metres > blocked.Last ? 1 - (metres - blocked.Last) / ReturnDistance
                : 1;
            line.Add(place with { Position = place.Position + place.Left * (aside * Smooth(share)) });
        }
        return new PassingLine(line, LaneAt(middle, lanes, aside), clearance < Clearance || PassesPeople);
    }

    static float Smooth(float share) => share * share * (3 - 2 * share);

    /// <summary>Returns the other lane that the car touches if it drives so many metres to the left of its own, or -1.</summary>
    int LaneAt(in RoadAhead.Place middle, List<int> lanes, float aside)
    {
        var place = middle.Position + middle.Left * aside;
        foreach (var lane in lanes)
            if (Vector3.Distance(Graph.GetClosestPoint(lane, place), place) < LaneWidth / 2 + Extents.X)
                return lane;
        return -1;
    }

    /// <summary>Returns the paths of the lanes next to the car's own, in both directions.</summary>
    List<int> LanesBeside(in RoadAhead.Place place)
    {
        List<int> lanes = [.. Graph.GetParallelPaths(place.Path, includeOpposite: false)];
        var oncoming = Oncoming.Find(Graph, place);
        if (oncoming != -1)
            lanes.Add(oncoming);
        return lanes;
    }
}
