namespace Streethaul.Sim.Traffic;

/// <summary>The gap before the cars that come from behind on another lane.</summary>
static class GapBehind
{
    /// <summary>
    /// Whether nobody would have to brake hard if this car turned onto the lane now. Always true for -1, which means no lane.
    /// </summary>
    internal static bool IsLargeEnough(CarHashMap cars, int lane, Entity vehicle)
    {
        if (lane == -1 || !cars.TryGetValue(vehicle, out var own))
            return true;
        foreach (ref readonly var other in cars[lane])
        {
            if (other.MainEntity == vehicle || other.HasState(State.ChangingLane))
                continue;
            // Two that stand side by side may each want the other one's lane. So one of them has to begin.
            if (own.Stands && other.Stands)
                continue;
            var lengths = own.Bounds.Extents.Z + other.Bounds.Extents.Z;
            var ahead = Vector3.Dot(own.Position - other.Position, other.Forward);
            var closing = MathF.Max(other.Speed - own.Speed, 0);
            if (ahead > -lengths && ahead - lengths < Reaction.GentleStop(closing))
                return false;
        }
        return true;
    }
}
