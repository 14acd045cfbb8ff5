using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// In each frame, a car first continues its current move, then looks for an obstacle to drive round, and at last
/// checks whether it is stuck. Each of these steps may skip the ones after it.
/// </summary>
readonly struct AdvancedAvoidanceJob : IChunkJob
{
    /// <summary>An obstacle counts as behind the car if the cosine of the angle to it isn't larger.</summary>
    const float NotBehind = -0.3f;

    /// <summary>Metres from its path's end within which a car drives only round obstacles that stand before the end.</summary>
    const float CloseToEnd = 10;

    /// <summary>Seconds for which a car may stand before the obstacle during the lane change that is to pass it.</summary>
    const float LongestStandWhileChanging = 5;

    internal required EntityManager Entities { get; init; }
    internal required PathGraphSystem.Singleton Graph { get; init; }
    internal required TrafficCollisionConfig Config { get; init; }
    internal required TrafficAvoidanceEventPlaybackSystem.Singleton Events { get; init; }
    internal required TrafficObstacleSystem.Singleton Obstacles { get; init; }
    internal required AvoidanceManoeuvres Manoeuvres { get; init; }
    internal required CyclicObstacles CyclicObstacles { get; init; }
    float Now => Manoeuvres.CurrentTimestamp;

    public void Execute(Chunk chunk)
    {
        var lights = chunk.Read<TrafficLightDataComponent>();
        var inputs = chunk.Read<VehicleInputReader>();
        foreach (int i in chunk)
        {
            var car = new AvoidingCar(chunk, i);
            if (!ContinueMove(car))
                continue;
            if (FindsObstacle(car, lights[i].LightStateOfTargetNode, out TrafficObstacleType kind))
                DriveRound(car, kind);
            else
                CheckStuck(car, inputs[i].Throttle);
        }
    }

    /// <summary>Continues the car's current move. Returns whether the car also looks for obstacles in this frame.</summary>
    bool ContinueMove(in AvoidingCar car)
    {
        bool passed = car.HasPassed;
        ref TrafficAvoidanceComponent avoidance = ref car.Avoidance;
        switch (avoidance.State)
        {
            case AvoidanceState.Default:
                return ContinueDriving(car, passed);

            case AvoidanceState.CyclicObstacleAvoidance:
                car.Ray.IgnoreTarget = !passed && IsFarFromObstacle(car);
                if (!passed)
                    return true;
                Events.RemoveEventTag(car.Entity);
                car.IsAvoiding = false;
                car.Obstacle.IgnoreType = IgnoreType.None;
                avoidance.State = AvoidanceState.Default;
                return true;

            case AvoidanceState.CollisionAvoidance:
                car.Ray.IgnoreTarget = !passed && IsFarFromObstacle(car);
                if (passed)
                    TryAgain(car);
                return false;

            case AvoidanceState.ObstacleAvoidance:
                BesideObstacle(car, passed);
                return true;

            case AvoidanceState.ResumeToTarget:
                if (passed)
                    Rejoin(car);
                else if (IsStillBlocked(car))
                {
                    Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
                    ReturnFartherOut(car);
                }
                return true;

            case AvoidanceState.ReverseClose:
                car.Ray.IgnoreTarget = !passed && IsFarFromObstacle(car);
                if (!passed)
                    return false;
                Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
                Manoeuvres.ResetTimings(ref avoidance, car.Transform, force: true);
                avoidance.State = avoidance.PreviousState;
                Events.RemoveEventTag(car.Entity);
                return false;

            case AvoidanceState.RetryStuckResume:
                car.Ray.IgnoreTarget = !passed && IsFarFromObstacle(car);
                if (!passed)
                    return true;
                Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
                avoidance.State = avoidance.PreviousState;
                Manoeuvres.SetResumeTarget(car.Entity, ref avoidance, car.Path, car.Destination, avoidance.Dst);
                return true;

            case AvoidanceState.ChangeLane:
                if (Now < avoidance.NextTime)
                    return false;
                if (car.ChangesLane)
                {
                    avoidance.State = AvoidanceState.WaitingForChange;
                    avoidance.NextTime = Now + LongestStandWhileChanging;
                    return false;
                }
                avoidance.State = AvoidanceState.Default;
                avoidance.Flags |= AvoidanceFlags.ChangeFailed;
                Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
                return false;

            case AvoidanceState.WaitingForChange:
                if (car.ChangesLane)
                    return !BacksUpFromObstacle(car);
                avoidance.State = AvoidanceState.Default;
                Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
                return true;

            case AvoidanceState.WaitForPlayer:
                return HasWaitedForPlayer(car);

            default:
                return true;
        }
    }

    /// <summary>A car that stands too close to the obstacle can't turn onto the lane beside it, so it backs up first.</summary>
    bool BacksUpFromObstacle(in AvoidingCar car)
    {
        if (!IsStillBlocked(car))
            return false;
        car.StartManoeuvre();
        car.Avoidance.PreviousState = AvoidanceState.WaitingForChange;
        car.Avoidance.State = AvoidanceState.CollisionAvoidance;
        Manoeuvres.SetReverse(car.Entity, car.Transform, car.Bounds);
        return true;
    }

    bool ContinueDriving(in AvoidingCar car, bool passed)
    {
        car.Ray.IgnoreTarget = !passed && IsFarFromObstacle(car);
        if (CyclicObstacles.BackUp(car.Entity, ref car.Obstacle, ref car.Avoidance))
            return false;
        if (CyclicObstacles.MayWait(car.Obstacle))
            CyclicObstacles.CloseUp(car.Entity, car.Obstacle, car.StandsSince, ref car.Avoidance);
        bool bothWait = Obstacles.CarObstacleHashMap.TryGetValue(car.Entity, out _)
            && Obstacles.CarObstacleHashMap.TryGetValue(car.Obstacle.ObstacleEntity, out _);
        if (!passed || bothWait)
            return true;
        Manoeuvres.ResetTimings(ref car.Avoidance, car.Transform, force: true);
        Manoeuvres.RemoveAvoidance(car.Chunk, car.Index, ref car.Avoidance, setDefault: false);
        return true;
    }

    bool IsFarFromObstacle(in AvoidingCar car) => car.Ray.Distance > Config.ReverseDistanceToObstacle;

    /// <summary>Called when a car that got stuck during a move has backed up.</summary>
    void TryAgain(in AvoidingCar car)
    {
        ref TrafficAvoidanceComponent avoidance = ref car.Avoidance;
        avoidance.State = AvoidanceState.Default;
        Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
        switch (avoidance.PreviousState)
        {
            case AvoidanceState.ObstacleAvoidance:
                avoidance.State = AvoidanceState.ObstacleAvoidance;
                avoidance.Dst += avoidance.AvoidanceDir * Config.LateralRetryOffset;
                if (MayRetry(ref avoidance))
                    Manoeuvres.SetAvoidanceCorner(car.Entity, ref avoidance, avoidance.AvoidanceDir, avoidance.Dst);
                break;

            case AvoidanceState.ResumeToTarget:
                ReturnFartherOut(car);
                break;

            case AvoidanceState.WaitingForChange:
                avoidance.State = AvoidanceState.WaitingForChange;
                break;

            default:
                Manoeuvres.RemoveAvoidance(car.Chunk, car.Index, ref avoidance, setDefault: false);
                break;
        }
    }

    /// <summary>The car can't get back onto its lane from here, so it first drives a little farther past the obstacle.</summary>
    void ReturnFartherOut(in AvoidingCar car)
    {
        ref TrafficAvoidanceComponent avoidance = ref car.Avoidance;
        if (!MayRetry(ref avoidance))
            return;
        float aside = avoidance.LeftAvoidance ? -Config.LateralRetryOffset : Config.LateralRetryOffset;
        Vector3 point = car.Transform.Position + car.Transform.Forward * Config.ReturnRetryDistance + car.Transform.Right * aside;
        Manoeuvres.SetAvoidanceCorner(car.Entity, ref avoidance, avoidance.AvoidanceDir, point);
        avoidance.State = AvoidanceState.RetryStuckResume;
        avoidance.PreviousState = AvoidanceState.ResumeToTarget;
    }

    /// <summary>Whether the obstacle that the car is driving round is still in front of it.</summary>
    bool IsStillBlocked(in AvoidingCar car) =>
        Now >= car.Avoidance.NextTime && car.Ray.HasObstacle && car.Ray.ObstacleEntity == car.Avoidance.ObstacleEntity;

    /// <summary>After too many tries, the car measures the obstacle again, to pass it on the other side.</summary>
    bool MayRetry(ref TrafficAvoidanceComponent avoidance)
    {
        avoidance.RetryCount++;
        if (Config.MaxRetryCount == 0 || avoidance.RetryCount <= Config.MaxRetryCount)
            return true;
        avoidance.RetryCount = 0;
        avoidance.State = AvoidanceState.RecalcObstacle;
        return false;
    }

    void BesideObstacle(in AvoidingCar car, bool passed)
    {
        ref TrafficAvoidanceComponent avoidance = ref car.Avoidance;
        if (passed)
        {
            car.Ray.RaycastDirFlags = RaycastDirFlags.Default;
            if (car.LastMove.DestinationState != DestinationState.Achieved)
                return;
            avoidance.State = AvoidanceState.ResumeToTarget;
            Manoeuvres.ResetTimings(ref avoidance, car.Transform, force: true);
            Manoeuvres.SetResumeTarget(car.Entity, ref avoidance, car.Path, car.Destination, avoidance.ObstaclePos);
        }
        else if (IsStillBlocked(car))
        {
            Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
            Manoeuvres.SetAvoidanceCorner(
                car.Entity,
                ref avoidance,
                avoidance.AvoidanceDir,
                avoidance.Dst + avoidance.AvoidanceDir * Config.LateralRetryOffset);
        }
    }

    /// <summary>Makes the car follow the waypoints of its lane again, from the nearest point on.</summary>
    void Rejoin(in AvoidingCar car)
    {
        Manoeuvres.RemoveAvoidance(car.Chunk, car.Index, ref car.Avoidance, setDefault: true);
        ref TrafficPathComponent path = ref car.Path;
        ref TrafficDestinationComponent destination = ref car.Destination;
        bool isOnNextPath = car.Avoidance.NextPath && Graph.Exist(destination.NextGlobalPathIndex);
        int lane = isOnNextPath ? destination.NextGlobalPathIndex : path.CurrentGlobalPathIndex;
        if (!Graph.Exist(lane))
            return;

        Vector3 closest = Graph.GetClosestPoint(lane, car.Transform.Position, out int waypoint);
        path.LocalPathNodeIndex = waypoint;
        if (waypoint == 0)
        {
            ReadOnlySpan<RouteNodeData> nodes = Graph.GetRouteNodes(lane);
            bool isAhead = Vector3.Dot(nodes[1].Position - car.Transform.Position, closest - car.Transform.Position) > 0;
            path.LocalPathNodeIndex = isAhead ? 0 : 1;
            path.DestinationWayPoint = isAhead
                ? closest
                : TrafficTargetUtils.GetLateralPoint(nodes[0].Position, nodes[1].Position, path.LateralOffset);
        }
        if (isOnNextPath)
        {
            Manoeuvres.TakePath(lane, car.Entity, ref path, ref destination);
            // The old waypoint lies behind, on the path that the car has left.
            if (waypoint != 0)
                path.DestinationWayPoint =
                    Graph.GetPathNodeData(lane, Math.Min(waypoint + 1, Graph.GetRouteNodes(lane).Length - 1)).Position;
        }
        Manoeuvres.ResetTimings(ref car.Avoidance, car.Transform, force: true);
    }

    bool HasWaitedForPlayer(in AvoidingCar car)
    {
        ref TrafficAvoidanceComponent avoidance = ref car.Avoidance;
        bool isGone = !car.Ray.HasObstacle || car.Ray.ObstacleEntity != Entity.Null && car.Ray.ObstacleEntity != avoidance.ObstacleEntity;
        if (isGone)
            avoidance.Flags &= ~AvoidanceFlags.WaitedForPlayer;
        else if (Now < avoidance.NextTime)
            return false;
        avoidance.State = AvoidanceState.Default;
        Manoeuvres.IgnoreCollisionAvoidance(ref avoidance);
        Manoeuvres.ResetTimings(ref avoidance, car.Transform, force: false);
        return true;
    }

    /// <summary>Cars that will drive on by themselves don't count as obstacles.</summary>
    bool FindsObstacle(in AvoidingCar car, LightState light, out TrafficObstacleType kind)
    {
        kind = TrafficObstacleType.Dynamic;
        if (car.Avoidance.State != AvoidanceState.Default)
            return car.Avoidance.RecalcObstacle;
        car.Ray.IgnoreTarget = false;
        if (car.IsInArea || !car.Ray.HasObstacle || !IsObstacle(car, ref kind))
            return false;
        bool waitsAtLight = car.Destination.DistanceToEndOfPath < Config.DistanceToEndCheckLight
            && light is not (LightState.Green or LightState.Uninitialized);
        if (waitsAtLight || !Entities.TryRead(car.Ray.ObstacleEntity, out LocalToWorld obstacle))
            return false;

        if (Angles.Cosine(car.Transform.Forward, obstacle.Position - car.Transform.Position) <= NotBehind)
            return false;
        if (car.Destination.DistanceToEndOfPath >= CloseToEnd)
            return true;
        bool standsBeforeEnd = Angles.Cosine(car.Transform.Forward, car.Destination.Destination - obstacle.Position) > NotBehind;
        car.Ray.IgnoreTarget = !standsBeforeEnd;
        return standsBeforeEnd;
    }

    bool IsObstacle(in AvoidingCar car, ref TrafficObstacleType kind)
    {
        Entity obstacle = car.Ray.ObstacleEntity;
        if (Entities.TryRead(obstacle, out TrafficObstacleTag tag) && Entities.IsEnabled<TrafficObstacleTag>(obstacle))
        {
            kind = tag.ObstacleType;
            return true;
        }
        if (!Config.GetRoundDrivers && Entities.IsEnabled<HasDriverTag>(obstacle))
            return false;
        return Entities.TryRead(obstacle, out VehicleInputReader input) && input.Throttle == 0
            && Entities.TryRead(obstacle, out LocalToWorld transform) && Vector3.Dot(transform.Forward, car.Transform.Forward) < 0;
    }

    void DriveRound(in AvoidingCar car, TrafficObstacleType kind) =>
        new ObstacleDetour
        {
            Entities = Entities,
            Graph = Graph,
            Config = Config,
            Events = Events,
            Manoeuvres = Manoeuvres,
        }.Start(car, kind);

    void CheckStuck(in AvoidingCar car, float throttle)
    {
        ref TrafficAvoidanceComponent avoidance = ref car.Avoidance;
        var result = StuckWatch.Check(
            ref avoidance.SavedTimestamp,
            ref avoidance.SavedPosition,
            Config,
            car.Transform.Position,
            throttle,
            car.IsInArea,
            Now);
        if (avoidance.NextTime > Now || result == StuckWatch.Result.Watching)
            return;
        if (avoidance.SavedTimestamp != 0)
        {
            avoidance.SavedTimestamp = 0;
            avoidance.SavedPosition = car.Transform.Position.To2DSpace();
        }
        if (result != StuckWatch.Result.Stuck)
            return;

        car.StartManoeuvre();
        avoidance.PreviousState = avoidance.State;
        avoidance.State = AvoidanceState.CollisionAvoidance;
        if (avoidance.PreviousState != AvoidanceState.Default)
        {
            Manoeuvres.SetReverse(car.Entity, car.Transform, car.Bounds);
            return;
        }
        car.Obstacle.IgnoreType = IgnoreType.Collision;
        Events.AddEvent(AvoidanceEvents.BackOff(
            car.Entity,
            car.Transform,
            car.Bounds,
            car.Path.PathDirection == PathForwardType.Forward,
            Config,
            achieveDistance: 0,
            Config.DefaultReverseDuration));
        // This state ends the move in the same way as backing up for another car.
        avoidance.State = AvoidanceState.CyclicObstacleAvoidance;
    }
}
