using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>The places of built roads where a drawn street can begin or end, so that it is joined to them.</summary>
static class StreetJoints
{
    /// <summary>Distance in metres within which an open end attracts the pointer.</summary>
    const float EndReach = 6;

    /// <summary>Distance in metres within which the middle of a road attracts the pointer.</summary>
    const float MiddleReach = 4;

    /// <summary>Distance in metres within which two points are the same.</summary>
    const float SamePlace = 0.1f;

    static IEnumerable<TrafficNode> OpenEnds(EditedNetwork network) => EndSnapping.FreeEnds(network, [])
        .Where(static end => !end.HasAtleastOneLane(external: true) && !WillBeReplaced(EditedNetwork.PieceOf(end)));

    static IEnumerable<RoadMiddle> Roads(EditedNetwork network) =>
        RoadCrossing.LinesOf(network).Where(static road => !WillBeReplaced(road.Piece));

    /// <summary>Whether a piece is linked to a drawn line, from which it will be built again.</summary>
    static bool WillBeReplaced(RoadSegmentCreator? piece) => piece?.Get<RSSceneBinding>() is not null;

    /// <summary>
    /// Returns the open end at the pointer or, if there is none, a place in the middle of a road where a crossroad has room.
    /// </summary>
    public static Vector3? At(PointerPlace pointer, EditedNetwork network)
    {
        var end = OpenEnds(network).Select(static end => end.Transform.Position).Where(end => pointer.IsNear(end, EndReach))
            .Select(static end => (Vector3?)end).MinBy(end => pointer.DistanceTo(end!.Value));
        if (end is not null)
            return end;
        var road = Roads(network).Where(road => pointer.IsNear(pointer.PointOn(road.PointNear), MiddleReach))
            .MinBy(road => pointer.DistanceTo(pointer.PointOn(road.PointNear)));
        return road?.PlaceForCrossroad(pointer.PointOn(road.PointNear));
    }

    /// <summary>Lets the street leave other roads in the direction of their ends, or at a right angle from their middle.</summary>
    public static void Direct(DrawnStreet street, EditedNetwork network)
    {
        if (street.IsAvailable)
            street.SetDirections(
                DirectionAt(street.Points[0], street.Points[1], network),
                -DirectionAt(street.Points[^1], street.Points[^2], network));
    }

    static Vector3? DirectionAt(Vector3 place, Vector3 next, EditedNetwork network)
    {
        if (EndAt(place, network) is { } end)
            return end.Transform.Forward;
        foreach (var road in Roads(network).Where(road => Vector3.Distance(road.PointNear(place), place) < SamePlace))
        {
            var right = RoadCrossing.DirectionAt(road, place).RightOnGround();
            return Vector3.Dot(next - place, right) > 0 ? right : -right;
        }
        return null;
    }

    /// <summary>Returns the open end at this place, if there is one.</summary>
    public static TrafficNode? EndAt(Vector3 place, EditedNetwork network) =>
        OpenEnds(network).FirstOrDefault(end => Vector3.Distance(end.Transform.Position, place) < SamePlace);
}
