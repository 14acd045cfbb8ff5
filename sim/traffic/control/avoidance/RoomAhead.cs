using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

static class RoomAhead
{
    /// <summary>
    /// Whether the car would touch nothing if it drove on a little and only then braked. By then, the car is assumed to have turned towards
    /// its waypoint.
    /// </summary>
    /// <param name="gap">Metres that it keeps.</param>
    internal static bool IsFree(
        FreeGround ground,
        Entity car,
        Vector3 position,
        in BoundsComponent bounds,
        Vector3 waypoint,
        float speed,
        float frameTime,
        float gap = 1)
    {
        var step = Reaction.StoppingDistance(gap, speed, frameTime);
        var direction = (waypoint - position).Flat().Normalized();
        return ground.HasRoomFor(car, position + direction * step, Rotations.Look(direction), bounds.Extents);
    }
}
