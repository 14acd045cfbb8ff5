using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Chooses how a car gets past an obstacle: by waiting, backing up first, changing lanes, or swinging out to one side.</summary>
readonly struct ObstacleDetour(AvoidanceManoeuvres manoeuvres)
{
    const float ReactionTime = 1; // seconds
    const int NoLane = -1;

    /// <summary>The bounds that are assumed for an obstacle without any.</summary>
    static readonly BoundsComponent usualObstacle = new() { Extents = new Vector3(1, 3, 1) };

    EntityManager Entities => manoeuvres.Entities;
    PathGraphSystem.Singleton Graph => manoeuvres.Graph;
    TrafficCollisionConfig Config => manoeuvres.Config;
    float Now => manoeuvres.CurrentTimestamp;

    /// <summary>
    /// Begins to get past the obstacle, and returns the car's next state. While others are in the way, that is its present one.
    /// </summary>
    internal AvoidanceState Start(in AvoidingCar car, TrafficObstacleType kind)
    {
        ref var avoidance = ref car.Avoidance;
        if (!avoidance.RecalcObstacle)
        {
            avoidance.ObstacleEntity = car.Ray.ObstacleEntity;
            if (car.ChangesLane)
                CountAsOnNewLane(car);
        }
        if (!Entities.TryRead(avoidance.ObstacleEntity, out LocalToWorld obstacle))
            return AvoidanceState.Default;
        if (!Entities.TryRead(avoidance.ObstacleEntity, out BoundsComponent bounds))
            bounds = usualObstacle;
        var radius = (obstacle.Forward * bounds.Extents.Z + obstacle.Right * bounds.Extents.X).Length();
        var measure = CircleMeasure.CalcCircleDistances(car.Path, Graph, obstacle.Position, radius);
        if (WaitsForPlayer(car, kind, measure))
            return WaitForPlayer(car);
        if (IsTooClose(car, obstacle.Position, bounds) && !avoidance.Flags.HasFlag(AvoidanceFlags.HasNoRoomBehind))
            return BackUpFirst(car);
        if (!avoidance.ChangeFailed && FreeLane(car, measure) is var lane and not NoLane)
            return ChangeLane(car, lane);
        if (!ChooseSide(car, measure, out var goLeft))
            return WaitForOthers(car);
        SwingOut(car, obstacle.Position, goLeft, goLeft ? measure.LeftTangentPoint : measure.RightTangentPoint);
        return AvoidanceState.ObstacleAvoidance;
    }

    AvoidanceState WaitForPlayer(in AvoidingCar car)
    {
        car.Avoidance.NextTime = Now + Config.PlayerWaitDuration;
        return AvoidanceState.WaitForPlayer;
    }

    bool IsTooClose(in AvoidingCar car, Vector3 obstacle, in BoundsComponent bounds)
    {
        var front = car.Bounds.ForwardPoint(car.Transform.Position, car.Transform.Forward);
        return Vector3.Distance(front, obstacle) - bounds.Extents.Z < Config.MaxDistanceToObstacle;
    }

    AvoidanceState BackUpFirst(in AvoidingCar car)
    {
        manoeuvres.SetReverse(car.Entity, car.Transform, car.Bounds);
        car.Avoidance.PreviousState = car.Avoidance.State;
        return AvoidanceState.ReverseClose;
    }

    /// <summary>Asks for the lane change as soon as nobody is in the way there.</summary>
    AvoidanceState ChangeLane(in AvoidingCar car, int lane)
    {
        if (!GapBehind.IsLargeEnough(manoeuvres.Cars, lane, car.Entity))
            return WaitForOthers(car);
        manoeuvres.ResetTimings(ref car.Avoidance, car.Transform, force: false);
        car.Avoidance.NextTime = Now + ReactionTime;
        manoeuvres.Events.AddEvent(AvoidanceEvents.ChangeLane(car.Entity, lane));
        return AvoidanceState.ChangeLane;
    }

    /// <summary>
    /// Lets the car stay where it is. It doesn't count as wedged meanwhile, or it would be moved through the obstacle.
    /// </summary>
    AvoidanceState WaitForOthers(in AvoidingCar car)
    {
        if (car.Chunk.Has<TrafficStuckInfoComponent>())
            car.Chunk.Write<TrafficStuckInfoComponent>()[car.Index].HeldUpTimestamp = Now;
        return car.Avoidance.State;
    }

    /// <summary>The car follows the new lane from here on, which ends the lane change.</summary>
    void CountAsOnNewLane(in AvoidingCar car)
    {
        var lane = car.Chunk.Read<TrafficChangeLaneComponent>()[car.Index].TargetPathGlobalIndex;
        if (Graph.Exist(lane))
            Course.JoinNearby(Entities, Graph, car.Entity, lane);
    }

    /// <summary>
    /// If the car would have to leave its line by much on either side, it first waits a while for the player to drive on.
    /// </summary>
    bool WaitsForPlayer(in AvoidingCar car, TrafficObstacleType kind, in CircleMeasure measure)
    {
        ref var avoidance = ref car.Avoidance;
        if (avoidance.RecalcObstacle || kind != TrafficObstacleType.Player || avoidance.WaitedForPlayer || Config.PlayerWaitDuration <= 0)
            return false;
        avoidance.Flags |= AvoidanceFlags.WaitedForPlayer;
        var smaller = float.IsNaN(measure.OverlapDistanceRight) ? measure.OverlapDistanceLeft
            : Math.Min(measure.OverlapDistanceLeft, measure.OverlapDistanceRight);
        return smaller > Config.PlayerMinOverlap;
    }

    /// <summary>Returns a lane on which the car clears the obstacle, or <see cref="NoLane"/> if a lane change isn't worth it.</summary>
    int FreeLane(in AvoidingCar car, in CircleMeasure measure)
    {
        var own = car.Path.CurrentGlobalPathIndex;
        var lanes = Graph.GetParallelPaths(own, includeOpposite: false);
        if (lanes.IsEmpty)
            return NoLane;
        var room =
            Vector3.Distance(Graph.GetStartPosition(lanes[0]), Graph.GetStartPosition(own)) - Config.LaneGapLateral - car.Bounds.Extents.X;
        var leastOffset = Config.MinOffsetToChangeLane;
        bool left = Qualifies(measure.OverlapDistanceLeft), right = Qualifies(measure.OverlapDistanceRight);
        if (lanes.Length == 1)
            return (Graph.HasParallelLane(own, isLeft: true) ? left : right) ? lanes[0] : NoLane;
        if (left && right)
            return measure.OverlapDistanceLeft < measure.OverlapDistanceRight ? lanes[0] : lanes[1];
        return left ? lanes[0] : right ? lanes[1] : NoLane;

        bool Qualifies(float overlap) => room > overlap && overlap >= leastOffset;
    }

    /// <summary>
    /// Chooses the side on which the car passes the obstacle. Returns false while another car is coming on that side, either towards this
    /// one or too fast from behind.
    /// </summary>
    bool ChooseSide(in AvoidingCar car, in CircleMeasure measure, out bool goLeft)
    {
        goLeft = measure.OverlapDistanceRight > measure.OverlapDistanceLeft;
        if (car.Avoidance.RecalcObstacle)
        {
            goLeft = !car.Avoidance.LeftAvoidance;
            return true;
        }
        var lane = car.Path.CurrentGlobalPathIndex;
        var hasRoadside = Graph.GetPathData(lane).PathRoadType == PathRoadType.StraightRoad && Config.MaxRoadSideLateralDistance != 0;
        if (!goLeft && hasRoadside)
            goLeft = Config.MaxRoadSideLateralDistance + Config.LateralAvoidanceOffset < measure.OverlapDistanceRight;
        if (!GapBehind.IsLargeEnough(manoeuvres.Cars, Graph.LaneBeside(lane, goLeft), car.Entity))
            return false;
        return !goLeft || !Config.CheckIncomingVehicles || !manoeuvres.HasOppositeObstacle(car.Transform, Graph.GetOppositePath(lane));
    }

    /// <param name="side">The outermost point of the obstacle on the side on which the car passes it.</param>
    void SwingOut(in AvoidingCar car, Vector3 obstacle, bool goLeft, Vector3 side)
    {
        ref var avoidance = ref car.Avoidance;
        var outwards = (side - obstacle).Flat().Normalized();
        var corner = side + outwards * (car.Bounds.Extents.X + Config.LateralAvoidanceOffset);
        corner.Y = car.Transform.Position.Y;
        manoeuvres.SetAvoidanceCorner(car.Entity, ref avoidance, outwards, corner);
        car.StartManoeuvre();
        avoidance.Flags = goLeft ? AvoidanceFlags.LeftAvoidance : AvoidanceFlags.None;
        avoidance.NextTime = Now + ReactionTime;
        avoidance.ObstaclePos = obstacle.Flat();
        avoidance.RetryCount = 0;
        car.Destination.CurrentNode = Entity.Null;
        if (Graph.HasParallelLane(car.Path.CurrentGlobalPathIndex, goLeft))
            car.Ray.RaycastDirFlags = goLeft ? RaycastDirFlags.LateralLeft : RaycastDirFlags.LateralRight;
    }
}
