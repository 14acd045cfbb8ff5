using System.Numerics;

namespace Streethaul.Features;

/// <summary>Decides how a ready-made junction is turned: which of its arms (tip, left, bottom, right) belongs to which road.</summary>
static class JunctionShape
{
    /// <summary>
    /// Sets which road is tip, left, bottom and right in a junction of three or four roads. Returns the direction of the tip's arm, which
    /// may differ a little from that of the road.
    /// </summary>
    public static Vector3 AssignRoads(EasyJunction junction)
    {
        var roads = junction.junctionRoads;
        var order = new int[roads.Count];
        for (var i = 0; i < order.Length; i++)
            order[i] = i;
        // This sorts the roads counter-clockwise, as seen from above.
        Array.Sort(Array.ConvertAll(order, i => GeneralGeometry.getAngleOrder(roads[i].roadDirection2D)), order);
        if (order.Length == 3)
            RotateTipFirst(order, roads);
        junction.tipIndex = order[0];
        junction.leftIndex = order[1];
        junction.bottomIndex = order[2];
        junction.rightIndex = order.Length == 4 ? order[3] : -1;

        var tip = roads[order[0]].roadDirection2D;
        var left = roads[order[1]].roadDirection2D;
        var bottom = roads[order[2]].roadDirection2D;
        var sum = tip + new Vector2(left.Y, -left.X) - bottom;
        if (order.Length == 4)
        {
            var right = roads[order[3]].roadDirection2D;
            sum += new Vector2(-right.Y, right.X);
        }
        var direction = sum.Normalized();
        return direction == Vector2.Zero ? roads[order[0]].roadDirection : new Vector3(direction.X, 0, direction.Y);
    }

    /// <summary>Orders three roads so that the two that lie most nearly opposite are the tip and the bottom.</summary>
    static void RotateTipFirst(int[] order, List<JunctionRoad> roads)
    {
        var a = order[0];
        var b = order[1];
        var c = order[2];
        var da = roads[a].roadDirection2D;
        var db = roads[b].roadDirection2D;
        var dc = roads[c].roadDirection2D;
        var ab = Vector2.Dot(da, db);
        var ac = Vector2.Dot(da, dc);
        var cb = Vector2.Dot(dc, db);
        if (ac <= ab && ac <= cb)
            return;
        (order[0], order[1], order[2]) = ab < cb ? (b, c, a) : (c, a, b);
    }

    /// <summary>
    /// Turns about the vertical axis only. The shortest turn between opposite directions could use any axis, and put the junction upside
    /// down.
    /// </summary>
    public static Quaternion TurnAboutVertical(Vector3 from, Vector3 to)
    {
        if (to == Vector3.Zero)
            return Quaternion.Identity;
        var angle = MathF.Atan2(from.Z, from.X) - MathF.Atan2(to.Z, to.X);
        return Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
    }

    public static void Align(EasyJunction junction)
    {
        var roads = junction.junctionRoads;
        if (junction.junctionType == JunctionType.Simple)
        {
            var tip = roads[junction.tipIndex];
            var bottom = roads[junction.bottomIndex];
            var along = (tip.roadDirection2D - bottom.roadDirection2D).Normalized();
            tip.SetDirection2D(along);
            bottom.SetDirection2D(-along);
        }
        if (junction.junctionType is not (JunctionType.T_Junction or JunctionType.CrossJunction))
            return;
        var direction = junction.junctionDirection;
        roads[junction.tipIndex].SetDirection(direction);
        roads[junction.leftIndex].SetDirection(direction.RotateCounterClockwise());
        roads[junction.bottomIndex].SetDirection(direction.Invert());
        if (junction.IsXJunction)
            roads[junction.rightIndex].SetDirection(direction.RotateClockwise());
    }

    public static void MeasureOppositeRoads(List<JunctionRoad> roads)
    {
        if (roads.Count < 4)
            return;
        foreach (var road in roads)
        {
            road.roadMinDotProduct = 1;
            foreach (var other in roads)
                if (other != road)
                    road.roadMinDotProduct = MathF.Min(road.roadMinDotProduct, Vector3.Dot(road.roadDirection, other.roadDirection));
        }
    }

    public static JunctionRoad LeastOpposed(List<JunctionRoad> roads)
    {
        var least = roads[0];
        foreach (var road in roads)
            if (road.roadMinDotProduct > least.roadMinDotProduct)
                least = road;
        return least;
    }
}
