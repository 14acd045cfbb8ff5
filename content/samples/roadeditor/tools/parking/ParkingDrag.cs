using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>What is being dragged in a plan: the whole row by its first place, a point of a path, or the direction of the cars.</summary>
/// <param name="held">Position of the place or the point, relative to the piece. Null for the direction.</param>
sealed class ParkingDrag(ParkingPlan plan, Vector3? held)
{
    readonly bool isLine = held is { } start && Vector3.Distance(start, plan.Settings.LineStartPointLocal) < PlannedParkingPath.SamePoint;

    /// <summary>Returns the new position of the dragged point. Null if the direction is dragged.</summary>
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
