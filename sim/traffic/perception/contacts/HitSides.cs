namespace Streethaul.Sim.Traffic;

/// <summary>Finds the side on which each of two cars was hit.</summary>
static class HitSides
{
    public static (TrafficCollisionDirectionType A, TrafficCollisionDirectionType B) Of(
        in LocalTransform a,
        in LocalTransform b,
        TrafficCollisionConfig config)
    {
        var direction = (b.Position - a.Position).Flat().Normalized();
        float heading = Vector3.Dot(a.Forward.Flat(), b.Forward.Flat()), ahead = Vector3.Dot(a.Forward.Flat(), direction);
        var end = ahead > 0 ? TrafficCollisionDirectionType.Front : TrafficCollisionDirectionType.Back;
        if (heading > config.ForwardDirectionValue)
            return (end, ahead > 0 ? TrafficCollisionDirectionType.Back : TrafficCollisionDirectionType.Front);
        return heading < -config.ForwardDirectionValue
            ? (TrafficCollisionDirectionType.Front, TrafficCollisionDirectionType.Front)
            : (Crossing(a, direction, end, config), Crossing(b, -direction, end, config));
    }

    /// <param name="end">The first car's front or back. Both cars use it if they weren't hit on the left or right.</param>
    static TrafficCollisionDirectionType Crossing(
        in LocalTransform car,
        Vector3 direction,
        TrafficCollisionDirectionType end,
        TrafficCollisionConfig config)
    {
        var aside = Vector3.Dot(direction, car.Right.Flat());
        return aside > config.SideDirectionValue ? TrafficCollisionDirectionType.Right
            : aside < -config.SideDirectionValue ? TrafficCollisionDirectionType.Left
            : end;
    }
}
