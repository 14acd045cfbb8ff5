/*
 * Each update eases people towards the place that TargetOf picks from their SitState: the enter
 * position for those who get up, otherwise the seat. Whoever is close enough and faces the right
 * way gets SeatAchievedTargetTag switched on, which takes him out of the query. He is then left
 * alone here until that tag is off again.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Moves pedestrians from the front of a bench to their seat, and back.</summary>
[CreatedOnRequest]
[RunsIn<PedestrianFixedSimulationGroup>]
public sealed class PedestrianMovementSittingSystem : EntitySystem
{
    /// <summary>
    /// Allows an angle of about 8 degrees between the two forward directions.
    /// </summary>
    const float FacesTarget = 0.99f; // cosine

    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<CustomMovementTag, BenchCustomMovementTag, SeatSlotLinkedComponent, LocalTransform>()
            .Off<SeatAchievedTargetTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<BenchConfigReference>().Config;
        foreach (var chunk in people)
        {
            var transforms = chunk.Write<LocalTransform>();
            var seats = chunk.Read<SeatSlotLinkedComponent>();
            var isThere = chunk.Enabled<SeatAchievedTargetTag>();
            foreach (var i in chunk)
            {
                var target = TargetOf(seats[i]);
                ref var transform = ref transforms[i];
                transform.Rotation = Quaternion.Slerp(
                    transform.Rotation,
                    target.Rotation,
                    config.SittingRotationSpeed * World.Time.DeltaTime);
                // Covers a share of what is left, so he slows down as he nears: with a share of
                // 0.1, a gap of 1 m shrinks by 0.1 m, then by 0.09 m.
                transform.Position += (target.Position - transform.Position) * (config.SittingMovementSpeed * World.Time.DeltaTime);
                // The easing leaves a small gap, so arrival needs a tolerance for both place and
                // direction.
                if (Vector3.DistanceSquared(target.Position, transform.Position) <= config.SitPointDistanceSQ
                    && Vector3.Dot(transform.Forward, target.Forward) >= FacesTarget)
                    isThere[i] = true;
            }
        }
    }

    /// <summary>Returns the place to reach. A pedestrian who gets up faces away from the seat.</summary>
    static LocalTransform TargetOf(in SeatSlotLinkedComponent seat) => seat.SitState == SitState.SittingOut
        ? LocalTransform.At(seat.EnterSeatPosition, Rotations.Look((seat.EnterSeatPosition - seat.SeatPosition).Flat()))
        : LocalTransform.At(seat.SeatPosition, seat.SeatRotation);
}
