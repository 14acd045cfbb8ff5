using Streethaul.Sim;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// A crossroad that will be built in a road, so that a junction beside the road is joined to it. <see cref="EndSnapping"/> joins pieces to
/// the ends of roads.
/// </summary>
/// <param name="Place">The middle of the crossroad.</param>
/// <param name="Out">The direction from there to the other junction.</param>
sealed record RoadBranch(RoadSegmentCreator Road, Vector3 Place, Vector3 Out)
{
    /// <summary>Metres from the middle of the crossroad to the end of its arms.</summary>
    const float Arm = 12;

    /// <summary>Metres by which the junction may be too far from the road.</summary>
    const float Reach = 14;

    /// <summary>Cosine of the largest angle at which the road's middle is beside the junction, not diagonally behind its end.</summary>
    const float BesideCosine = 0.95f;

    /// <summary>Returns the nearest branch that leads to the junction, and where the junction has to be for it.</summary>
    /// <param name="ends">The ends of the junction.</param>
    /// <param name="placeAt">
    /// Returns the position at which the junction would be without other roads, for each height that it may have.
    /// </param>
    public static (RoadBranch Branch, Vector3 Place, Quaternion Rotation)? Find(
        PieceEnd[] ends,
        Func<float, Vector3> placeAt,
        Quaternion rotation,
        EditedNetwork network)
    {
        if (!RoadCrossing.AreJoined(network))
            return null;
        var near =
            from road in RoadCrossing.LinesOf(network)
            where road is { Piece: not null, LaneCount: 1 }
            let place = placeAt(road.PointNear(placeAt(road.End(0).Y)).Y)
            let branch = From(road, place)
            where branch is not null
            let arm = ends.MinBy(end => Vector3.Dot(Vector3.Transform(end.Out, rotation), branch.Out))
            let distance = Vector3.Distance(place, branch.Place)
            where distance < Arm + arm.Place.Length() + Reach
            orderby distance
            select (branch, arm);
        if (near.FirstOrDefault() is not ({ } found, var joined))
            return null;
        var turned = Rotations.Yaw(Angles.Turn(Vector3.Transform(joined.Out, rotation), -found.Out)) * rotation;
        return (found, found.Place + found.Out * Arm - Vector3.Transform(joined.Place, turned), turned);
    }

    static RoadBranch? From(RoadMiddle road, Vector3 place)
    {
        if (road.PlaceForCrossroad(place) is not { } middle)
            return null;
        var offset = (place - middle).OnGround();
        var right = RoadCrossing.DirectionAt(road, middle).RightOnGround();
        var side = Vector3.Dot(offset, right) > 0 ? right : -right;
        return Vector3.Dot(offset.Normalized(), side) > BesideCosine ? new(road.Piece!, middle, side) : null;
    }

    /// <summary>Builds the crossroad. Without a fourth arm, it has none on its right.</summary>
    public void Build(RoadEditor editor)
    {
        var crossroad = editor.Pieces.Read(new()
        {
            Type = RoadSegmentType.DefaultCrossRoad,
            Position = Place,
            Rotation = Rotations.Look(Out.RightOnGround()),
            Settings = new() { [nameof(RoadSegmentCreator.directionCount)] = 3 },
        }, editor.Network);
        if (RoadJunction.Join(Road, crossroad, editor) is null)
            throw new FormatException("there is no room for a crossroad");
    }

    public void Draw(RoadEditor editor)
    {
        EditorMarks.Joint(Place);
        editor.Label(Place + new Vector3(0, 0, 9), "becomes a crossroad");
    }
}
