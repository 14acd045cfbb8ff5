using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>What the pointer has hold of in a plan: the line by its first place, a point of a way, or the direction of the cars.</summary>
/// <param name="held">The place or the point, in the axes of the piece. Null for the direction.</param>
sealed class ParkingDrag(ParkingPlan plan, Vector3? held)
{
    readonly bool isLine = held is { } start && Vector3.Distance(start, plan.Settings.LineStartPointLocal) < PlannedWay.SamePoint;

    /// <summary>Where the held point is now.</summary>
    public Vector3? To(Vector3 place, BesideLane road)
    {
        if (held is not { } point)
        {
            plan.TurnTo(place, road);
            return null;
        }
        place = (isLine ? plan.Settings.SnapPosition(place) : place) with { Y = point.Y };
        if (isLine)
            plan.MoveLine(place, road);
        else
            plan.Move(point, place);
        held = place;
        return place;
    }
}
