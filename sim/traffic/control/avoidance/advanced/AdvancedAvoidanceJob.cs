using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// In each frame, a car first continues its current move, then looks for an obstacle to drive round, and at last
/// checks whether it is stuck. Each of these steps returns the car's next state, and may skip the ones after it.
/// </summary>
readonly struct AdvancedAvoidanceJob : IChunkJob
{
    /// <summary>An obstacle counts as behind the car if the cosine of the angle to it isn't larger than this.</summary>
    const float NotBehind = -0.3f;

    /// <summary>Metres from its path's end within which a car drives only round obstacles that stand before the end.</summary>
    const float CloseToEnd = 10;

    /// <summary>Seconds for which a car may stand before the obstacle during the lane change that is to pass it.</summary>
    const float LongestStandWhileChanging = 5;

    internal required AvoidanceManoeuvres Manoeuvres { get; init; }
    internal required TrafficObstacleSystem.Singleton Obstacles { get; init; }
    EntityManager Entities => Manoeuvres.Entities;
    PathGraphSystem.Singleton Graph => Manoeuvres.Graph;
    TrafficCollisionConfig Config => Manoeuvres.Config;
    float Now => Manoeuvres.CurrentTimestamp;

    /// <summary>The result of continuing a move for one frame.</summary>
    /// <param name="LooksAhead">Whether the car also looks for obstacles in this frame, and checks whether it is stuck.</param>
    readonly record struct MoveResult(AvoidanceState State, bool LooksAhead);

    public void Execute(Chunk chunk)
    {
        var lights = chunk.Read<TrafficLightDataComponent>();
        var inputs = chunk.Read<VehicleInputReader>();
        var rights = chunk.Read<RightToGoComponent>();
        foreach (var i in chunk)
        {
            var car = new AvoidingCar(chunk, i);
            ref var state = ref car.Avoidance.State;
            (state, var looksAhead) = ContinueMove(car);
            if (looksAhead)
                state = FindObstacle(car, lights[i].LightStateOfTargetNode, out var kind)
                    ? new ObstacleDetour(Manoeuvres).Start(car, kind)
                    : CheckStuck(car, inputs[i].Throttle);
            if (!rights.IsEmpty
                && rights[i].Goes == car.Entity
                && Obstacles.CarHashMap.TryGetValue(car.Ray.ObstacleEntity, out var seen)
                && rights[i].IsBefore(seen))
                car.Ray.IgnoreTarget = true;
        }
    }

    MoveResult ContinueMove(in AvoidingCar car)
    {
        var passed = car.HasPassed;
        var state = car.Avoidance.State;
        if (StopsOnlyWhenClose(state))
            car.Ray.IgnoreTarget = !passed && car.Ray.Distance > Config.ReverseDistanceToObstacle;
        return state switch
        {
            AvoidanceState.Default => Drive(car, passed),
            AvoidanceState.CyclicObstacleAvoidance => new(passed ? EndBackingUpForOther(car) : state, LooksAhead: true),
            AvoidanceState.CollisionAvoidance => new(passed ? TryAgain(car) : state, LooksAhead: false),
            AvoidanceState.ObstacleAvoidance => new(PassObstacle(car, passed), LooksAhead: true),
            AvoidanceState.ResumeToTarget => new(ReturnToLane(car, passed), LooksAhead: true),
            AvoidanceState.ReverseClose => new(passed ? EndBackingUpFromObstacle(car) : state, LooksAhead: false),
            AvoidanceState.RetryStuckResume => new(passed ? ReturnAgain(car) : state, LooksAhead: true),
            AvoidanceState.ChangeLane => new(WaitForLaneChange(car), LooksAhead: false),
            AvoidanceState.WaitingForChange => ContinueLaneChange(car),
            AvoidanceState.WaitForPlayer => WaitForPlayer(car),
            _ => new(state, LooksAhead: true),
        };
    }

    /// <summary>Whether an obstacle in front of the car doesn't stop the move as long as it is some distance away.</summary>
    static bool StopsOnlyWhenClose(AvoidanceState state) =>
        state is AvoidanceState.Default
            or AvoidanceState.CyclicObstacleAvoidance
            or AvoidanceState.CollisionAvoidance
            or AvoidanceState.ReverseClose
            or AvoidanceState.RetryStuckResume;

    MoveResult Drive(in AvoidingCar car, bool passed)
    {
        var bothWait = Obstacles.CarObstacleHashMap.TryGetValue(car.Entity, out _)
            && Obstacles.CarObstacleHashMap.TryGetValue(car.Obstacle.ObstacleEntity, out _);
        if (passed && !bothWait)
        {
            Manoeuvres.ResetTimings(ref car.Avoidance, car.Transform, force: true);
            Manoeuvres.RemoveAvoidance(car.Chunk, car.Index, ref car.Avoidance, setDefault: false);
        }
        return new(AvoidanceState.Default, LooksAhead: true);
    }

    AvoidanceState EndBackingUpForOther(in AvoidingCar car)
    {
        car.IsAvoiding = false;
        BackUp.End(Manoeuvres.Events, car.Entity, ref car.Avoidance, ref car.Obstacle);
        return AvoidanceState.Default;
    }

    /// <summary>Called when a car that couldn't go on with its move has backed up.</summary>
    AvoidanceState TryAgain(in AvoidingCar car)
    {
        ref var avoidance = ref car.Avoidance;
        Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
        switch (avoidance.PreviousState)
        {
            case AvoidanceState.ObstacleAvoidance:
                avoidance.Dst += avoidance.AvoidanceDir * Config.LateralRetryOffset;
                if (!CountRetry(ref avoidance))
                    return AvoidanceState.RecalcObstacle;
                Manoeuvres.SetAvoidanceCorner(car.Entity, ref avoidance, avoidance.AvoidanceDir, avoidance.Dst);
                return AvoidanceState.ObstacleAvoidance;

            case AvoidanceState.ResumeToTarget:
                return ReturnFartherOut(car);

            case AvoidanceState.WaitingForChange:
                return AvoidanceState.WaitingForChange;

            default:
                Manoeuvres.RemoveAvoidance(car.Chunk, car.Index, ref avoidance, setDefault: false);
                return AvoidanceState.Default;
        }
    }

    AvoidanceState PassObstacle(in AvoidingCar car, bool passed)
    {
        ref var avoidance = ref car.Avoidance;
        if (passed)
        {
            car.Ray.RaycastDirFlags = RaycastDirFlags.Default;
            if (car.LastMove.DestinationState != DestinationState.Achieved)
                return AvoidanceState.ObstacleAvoidance;
            Manoeuvres.ResetTimings(ref avoidance, car.Transform, force: true);
            if (IsBesideObstacle(car, out var past))
            {
                Manoeuvres.SetAvoidanceCorner(car.Entity, ref avoidance, avoidance.AvoidanceDir, past);
                avoidance.Flags |= AvoidanceFlags.IsBesideObstacle;
                StraightenUp(car);
                return AvoidanceState.ObstacleAvoidance;
            }
            var front = car.Bounds.ForwardPoint(car.Transform.Position, car.Transform.Forward);
            Manoeuvres.SetResumeTarget(car.Entity, ref avoidance, car.Path, car.Destination, front);
            return AvoidanceState.ResumeToTarget;
        }
        if (avoidance.Flags.HasFlag(AvoidanceFlags.IsBesideObstacle))
            StraightenUp(car);
        if (IsStillBlocked(car))
        {
            Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
            var fartherOut = avoidance.Dst + avoidance.AvoidanceDir * Config.LateralRetryOffset;
            Manoeuvres.SetAvoidanceCorner(car.Entity, ref avoidance, avoidance.AvoidanceDir, fartherOut);
        }
        return AvoidanceState.ObstacleAvoidance;
    }

    /// <summary>
    /// Whether the car would have to turn sharply, and brake, if it returned to its lane now. It drives straight on until its rear axle is
    /// past the obstacle.
    /// </summary>
    /// <param name="past">Where the car may turn.</param>
    bool IsBesideObstacle(in AvoidingCar car, out Vector3 past)
    {
        const float rearAxle = 0.6f; // its distance from the car's middle, as a share of half the car's length
        var obstacle = car.Avoidance.ObstaclePos;
        Graph.GetPositionOnRoad(car.Path.CurrentGlobalPathIndex, obstacle, 0, out _, out var along, out _, out _);
        var length = Entities.TryRead(car.Avoidance.ObstacleEntity, out BoundsComponent bounds) ? bounds.Extents.Z : 0;
        var missing = length + rearAxle * car.Bounds.Extents.Z - Vector3.Dot(car.Transform.Position - obstacle, along);
        past = car.Transform.Position + along * missing;
        return missing > Config.LateralAvoidanceAchieveDistance;
    }

    /// <summary>
    /// A car steers as far as it can if its target is far to one side, and its front wheels then brake it. So a car that has swung out
    /// turns back along the street by aiming at a point that is less far aside.
    /// </summary>
    static void StraightenUp(in AvoidingCar car)
    {
        const float margin = 0.9f;
        var most = margin * car.Chunk.Read<TrafficSettingsComponent>()[car.Index].MaxSteerDirectionAngle;
        Vector3 forward = car.Transform.Forward.Flat().Normalized(), right = forward.RightOnGround();
        var offset = car.Avoidance.Dst - car.Transform.Position;
        var angle = MathF.Atan2(Vector3.Dot(offset, right), Vector3.Dot(offset, forward));
        var (sine, cosine) = MathF.SinCos(Math.Clamp(angle, -most, most));
        car.Path.DestinationWayPoint = car.Transform.Position + (forward * cosine + right * sine) * offset.Length();
    }

    AvoidanceState ReturnToLane(in AvoidingCar car, bool passed)
    {
        if (passed)
        {
            Rejoin(car);
            return AvoidanceState.Default;
        }
        if (!IsStillBlocked(car))
            return AvoidanceState.ResumeToTarget;
        Manoeuvres.IgnoreCollisionAvoidance(ref car.Avoidance);
        return ReturnFartherOut(car);
    }

    /// <summary>The car already follows its old path again, but it may have come onto the next one.</summary>
    void Rejoin(in AvoidingCar car)
    {
        Manoeuvres.RemoveAvoidance(car.Chunk, car.Index, ref car.Avoidance, setDefault: true);
        var next = car.Destination.NextGlobalPathIndex;
        if (car.Avoidance.NextPath && Graph.Exist(next))
            Course.JoinNearby(Entities, Graph, car.Entity, next);
        Manoeuvres.ResetTimings(ref car.Avoidance, car.Transform, force: true);
    }

    /// <summary>The car can't get back onto its lane from here, so it first drives a little farther past the obstacle.</summary>
    AvoidanceState ReturnFartherOut(in AvoidingCar car)
    {
        ref var avoidance = ref car.Avoidance;
        if (!CountRetry(ref avoidance))
            return AvoidanceState.RecalcObstacle;
        var aside = avoidance.LeftAvoidance ? -Config.LateralRetryOffset : Config.LateralRetryOffset;
        var point = car.Transform.Position + car.Transform.Forward * Config.ReturnRetryDistance + car.Transform.Right * aside;
        Manoeuvres.SetAvoidanceCorner(car.Entity, ref avoidance, avoidance.AvoidanceDir, point);
        avoidance.PreviousState = AvoidanceState.ResumeToTarget;
        return AvoidanceState.RetryStuckResume;
    }

    AvoidanceState ReturnAgain(in AvoidingCar car)
    {
        Manoeuvres.IgnoreCollisionAvoidance(ref car.Avoidance);
        Manoeuvres.SetResumeTarget(car.Entity, ref car.Avoidance, car.Path, car.Destination, car.Avoidance.Dst);
        return car.Avoidance.PreviousState;
    }

    AvoidanceState EndBackingUpFromObstacle(in AvoidingCar car)
    {
        Manoeuvres.IgnoreCollisionAvoidance(ref car.Avoidance);
        Manoeuvres.ResetTimings(ref car.Avoidance, car.Transform, force: true);
        Manoeuvres.Events.RemoveEventTag(car.Entity);
        if (car.LastMove.DestinationState == DestinationState.Expired)
            car.Avoidance.Flags |= AvoidanceFlags.HasNoRoomBehind;
        return car.Avoidance.PreviousState;
    }

    /// <summary>Checks, some time after the car has asked for a lane change, whether it has begun.</summary>
    AvoidanceState WaitForLaneChange(in AvoidingCar car)
    {
        ref var avoidance = ref car.Avoidance;
        if (Now < avoidance.NextTime)
            return AvoidanceState.ChangeLane;
        if (car.ChangesLane)
        {
            avoidance.NextTime = Now + LongestStandWhileChanging;
            return AvoidanceState.WaitingForChange;
        }
        avoidance.Flags |= AvoidanceFlags.ChangeFailed;
        Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
        return AvoidanceState.Default;
    }

    MoveResult ContinueLaneChange(in AvoidingCar car)
    {
        if (!car.ChangesLane)
        {
            Manoeuvres.IgnoreCollisionAvoidance(ref car.Avoidance);
            return new(AvoidanceState.Default, LooksAhead: true);
        }
        if (!IsStillBlocked(car))
            return new(AvoidanceState.WaitingForChange, LooksAhead: true);
        // A car that stands too close to the obstacle can't turn onto the lane beside it, so it backs up first.
        car.StartManoeuvre();
        car.Avoidance.PreviousState = AvoidanceState.WaitingForChange;
        Manoeuvres.SetReverse(car.Entity, car.Transform, car.Bounds);
        return new(AvoidanceState.CollisionAvoidance, LooksAhead: false);
    }

    MoveResult WaitForPlayer(in AvoidingCar car)
    {
        ref var avoidance = ref car.Avoidance;
        var isGone = !car.Ray.HasObstacle || car.Ray.ObstacleEntity != Entity.Null && car.Ray.ObstacleEntity != avoidance.ObstacleEntity;
        if (isGone)
            avoidance.Flags &= ~AvoidanceFlags.WaitedForPlayer;
        else if (Now < avoidance.NextTime)
            return new(AvoidanceState.WaitForPlayer, LooksAhead: false);
        Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
        Manoeuvres.ResetTimings(ref avoidance, car.Transform, force: false);
        return new(AvoidanceState.Default, LooksAhead: true);
    }

    /// <summary>
    /// Whether the obstacle that the car is driving round is still in front of it. After a new try, the car first gets some time.
    /// </summary>
    bool IsStillBlocked(in AvoidingCar car) =>
        Now >= car.Avoidance.NextTime && car.Ray.HasObstacle && car.Ray.ObstacleEntity == car.Avoidance.ObstacleEntity;

    /// <summary>Returns false after too many tries. Then the car has to measure the obstacle again, to pass it on the other side.</summary>
    bool CountRetry(ref TrafficAvoidanceComponent avoidance)
    {
        avoidance.RetryCount++;
        if (Config.MaxRetryCount == 0 || avoidance.RetryCount <= Config.MaxRetryCount)
            return true;
        avoidance.RetryCount = 0;
        return false;
    }

    /// <summary>Whether the car has to drive round something now.</summary>
    bool FindObstacle(in AvoidingCar car, LightState light, out TrafficObstacleType kind)
    {
        kind = TrafficObstacleType.Dynamic;
        if (car.Avoidance.State != AvoidanceState.Default)
            return car.Avoidance.RecalcObstacle;
        car.Ray.IgnoreTarget = false;
        if (car.IsInArea || !car.Ray.HasObstacle || !IsObstacle(car, ref kind))
            return false;
        var waitsAtLight = car.Destination.DistanceToEndOfPath < Config.DistanceToEndCheckLight && !light.LetsCarsGo();
        if (waitsAtLight || !Entities.TryRead(car.Ray.ObstacleEntity, out LocalToWorld obstacle))
            return false;

        if (Angles.Cosine(car.Transform.Forward, obstacle.Position - car.Transform.Position) <= NotBehind)
            return false;
        if (car.Destination.DistanceToEndOfPath >= CloseToEnd)
            return true;
        var standsBeforeEnd = Angles.Cosine(car.Transform.Forward, car.Destination.Destination - obstacle.Position) > NotBehind;
        car.Ray.IgnoreTarget = !standsBeforeEnd;
        return standsBeforeEnd;
    }

    /// <summary>Only what is marked as an obstacle counts, and cars that stand and face this one.</summary>
    bool IsObstacle(in AvoidingCar car, ref TrafficObstacleType kind)
    {
        var obstacle = car.Ray.ObstacleEntity;
        if (Entities.TryRead(obstacle, out TrafficObstacleTag tag) && Entities.IsEnabled<TrafficObstacleTag>(obstacle))
        {
            kind = tag.ObstacleType;
            return true;
        }
        if (!Config.PassesCarsWithDriver && Entities.IsEnabled<HasDriverTag>(obstacle))
            return false;
        return Entities.TryRead(obstacle, out VehicleInputReader input) && input.Throttle == 0
            && Entities.TryRead(obstacle, out LocalToWorld transform) && Vector3.Dot(transform.Forward, car.Transform.Forward) < 0;
    }

    AvoidanceState CheckStuck(in AvoidingCar car, float throttle)
    {
        ref var avoidance = ref car.Avoidance;
        var isStuck = StuckWatch.IsStuck(
            ref avoidance.SavedTimestamp,
            ref avoidance.SavedPosition,
            avoidance.NextTime,
            Config,
            car.Transform.Position,
            throttle,
            car.IsInArea,
            Now);
        return isStuck ? BackUpWhenStuck(car, avoidance.State) : avoidance.State;
    }

    AvoidanceState BackUpWhenStuck(in AvoidingCar car, AvoidanceState state)
    {
        car.StartManoeuvre();
        car.Avoidance.PreviousState = state;
        if (state != AvoidanceState.Default)
        {
            Manoeuvres.SetReverse(car.Entity, car.Transform, car.Bounds);
            return AvoidanceState.CollisionAvoidance;
        }
        var move = AvoidanceEvents.TryAgain(car.Entity, car.Transform, car.Bounds, car.Path.PathDirection, Config);
        BackUp.Begin(Manoeuvres.Events, move, BackUpReason.GetsNowhere, ref car.Avoidance, ref car.Obstacle);
        return car.Avoidance.State;
    }
}
