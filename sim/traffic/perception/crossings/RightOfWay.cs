using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Decides for one car whether it gives way to cars on paths that cross its own.</summary>
ref struct RightOfWay
{
    readonly CarHashMap cars;
    readonly PathGraphSystem.Singleton graph;
    readonly TrafficObstacleConfig config;
    readonly bool resolveCyclicObstacle;

    /// <summary>False for a car at a light, which checks even distant intersections before it enters the junction.</summary>
    readonly bool checkDistance;
    readonly float stopDistanceSq, stopDistanceForSameNodeSq, stopDistanceToMergeSq;
    readonly ref readonly TrafficDestinationComponent destination;
    readonly ref readonly CarHashData car;

    /// <summary>The ground that the car covers. It is compared with that of standing cars.</summary>
    ObstacleLayout layout;

    /// <summary>The same ground with a margin. It is compared with that of moving cars.</summary>
    ObstacleLayout grownLayout;

    bool hasLayout, hasGrownLayout;

    // The intersection that is being checked.
    IntersectPathInfo crossing;
    float carDistanceSq;
    ObstacleLayout carAtCrossing;
    Vector3 carOnCrossingPath;
    int carSegmentOnCrossingPath;

    internal RightOfWay(CarHashMap cars, PathGraphSystem.Singleton graph, TrafficObstacleConfig config, bool resolveCyclicObstacle,
        in TrafficDestinationComponent destination, in CarHashData car, bool avoidCrossroadJam)
    {
        this.cars = cars;
        this.graph = graph;
        this.config = config;
        this.resolveCyclicObstacle = resolveCyclicObstacle;
        this.destination = ref destination;
        this.car = ref car;
        var ownStopSq = car.StoppingDistance * car.StoppingDistance;
        var ownStopToMerge = car.StoppingDistance > 0 ? car.StoppingDistance + config.RoomToMerge : 0;
        stopDistanceSq = MathF.Max(config.StopDistanceBeforeIntersectionSq, ownStopSq);
        stopDistanceForSameNodeSq = MathF.Max(config.StopDistanceForSameTargetNodeSq, ownStopSq);
        stopDistanceToMergeSq = MathF.Max(stopDistanceForSameNodeSq, ownStopToMerge * ownStopToMerge);
        checkDistance = !avoidCrossroadJam || !car.HasState(State.InRangeOfSemaphore);
    }

    internal ObstacleResult Check(in IntersectPathInfo crossing)
    {
        this.crossing = crossing;
        carDistanceSq = Vector3.DistanceSquared(car.Position, crossing.IntersectPosition);
        if (checkDistance && carDistanceSq >= config.CalculateDistanceToIntersectPointSq)
            return ObstacleResult.None;
        var isPrepared = false;
        foreach (ref readonly var target in cars[crossing.IntersectedPathIndex])
        {
            if (target.MainEntity == car.Entity || IsGuestBehind(target))
                continue;
            var sameNode = !target.HasState(State.ParkingCar) && SharesNode(target);
            if (IsTooFar(target, sameNode) || KeepsGroundFree(target))
                continue;
            if (!isPrepared)
                PrepareCrossing();
            isPrepared = true;
            var type = Check(target, sameNode);
            if (type != ObstacleType.Undefined)
                return new ObstacleResult(target.Entity, type);
        }
        return ObstacleResult.None;
    }

    /// <summary>
    /// Whether the player's truck stands behind the car. With a corner on a path that crosses the car's, it would hold up the car for which
    /// it waits itself.
    /// </summary>
    readonly bool IsGuestBehind(in CarHashData target) =>
        target.HasState(State.IsGuest)
        && target.HasState(State.IsIdle)
        && Vector3.Dot(target.Position - car.Position, car.Forward) < -car.Bounds.Extents.Z;

    /// <summary>
    /// Whether the other car waits before ground that is kept free for a vehicle. This car then drives on past it: it may be in that
    /// vehicle's way itself, and would never get out of it if it gave way. <see cref="ApproachJob"/> keeps the two from touching.
    /// </summary>
    readonly bool KeepsGroundFree(in CarHashData target) =>
        cars.TryGetValue(target.ObstacleEntity, out var ahead) && ahead.HasState(State.IsKeptFree);

    readonly bool SharesNode(in CarHashData target) =>
        destination.CurrentNode != Entity.Null && destination.CurrentNode.Index == target.CurrentNodeIndex
        || destination.DestinationNode.Index == target.CurrentNodeIndex
        || destination.DestinationNode.Index == target.DestinationNodeIndex;

    readonly bool IsTooFar(in CarHashData target, bool sameNode) => sameNode
        ? carDistanceSq >= stopDistanceToMergeSq
        : (checkDistance || target.HasState(State.ParkingCar))
            && carDistanceSq >= stopDistanceSq
            && (carDistanceSq >= stopDistanceToMergeSq || !Merges());

    /// <summary>
    /// Whether the car is so near to the intersection that it gives way there. From farther away, it stops only for a car that is already
    /// on the intersection. Otherwise it would block others.
    /// </summary>
    readonly bool IsNearEnoughToGiveWay(bool sameNode) =>
        !checkDistance || carDistanceSq < (sameNode ? stopDistanceForSameNodeSq : stopDistanceSq);

    void PrepareCrossing()
    {
        if (config.IntersectCalculation == IntersectCalculationMethod.Bounds)
            carAtCrossing = TrafficObstacleUtils.GetBoundsNearIntersect(
                graph,
                car,
                graph.GetPathData(car.PathIndex),
                crossing.IntersectPosition,
                crossing.LocalNodeIndex);
        else if (config.IntersectCalculation == IntersectCalculationMethod.ProjectAndBounds)
            carOnCrossingPath = graph.GetClosestPoint(crossing.IntersectedPathIndex, car.Position, out carSegmentOnCrossingPath);
    }

    ObstacleType Check(in CarHashData target, bool sameNode)
    {
        var targetDistanceSq = Vector3.DistanceSquared(target.Position, crossing.IntersectPosition);
        var (targetNear, carNear) = config.IntersectCalculation switch
        {
            IntersectCalculationMethod.Distance => CompareDistances(target, targetDistanceSq, sameNode),
            IntersectCalculationMethod.Bounds => CompareBounds(target, targetDistanceSq, sameNode),
            _ => ProjectAndCompareBounds(target),
        };
        var targetIsNearer = targetDistanceSq < carDistanceSq;
        if (sameNode && targetNear)
        {
            var close = Vector3.Distance(car.Position, target.Position) < config.MaxDistanceToObstacle * car.TailgateRate;
            if (carNear)
                return close && targetIsNearer ? ObstacleType.Intersect_1_TargetCarCloseToIntersectPoint : ObstacleType.Undefined;
            if (close)
                return ObstacleType.Intersect_2_TargetCarCloseToIntersectPoint;
        }
        else if (targetNear)
        {
            if (!carNear)
                return ObstacleType.Intersect_2_TargetCarCloseToIntersectPoint;
            return targetIsNearer || resolveCyclicObstacle && !Merges() && WouldTouch(target)
                ? ObstacleType.Intersect_1_TargetCarCloseToIntersectPoint
                : ObstacleType.Undefined;
        }
        return carNear || !IsNearEnoughToGiveWay(sameNode) ? ObstacleType.Undefined : ComparePriorities(target, targetDistanceSq);
    }

    /// <summary>Whether one path joins the other. Side by side on such paths, both cars would wait, even after backing up.</summary>
    readonly bool Merges() => graph.GetPathData(car.PathIndex).ConnectedPathIndex == crossing.IntersectedPathIndex
        || graph.GetPathData(crossing.IntersectedPathIndex).ConnectedPathIndex == car.PathIndex;

    /// <summary>
    /// Whether the car would touch the other one if that stood still. Two wide vehicles that only face each other, one of them
    /// about to turn off, don't touch. If both waited, a tram would wait forever.
    /// </summary>
    readonly bool WouldTouch(in CarHashData target)
    {
        ref readonly var path = ref graph.GetPathData(car.PathIndex);
        var besideTarget = graph.GetClosestPoint(path, target.Position, out var segment);
        return ObstacleLayoutHelper.Intersects(
            TrafficObstacleUtils.GetBoundsNearIntersect(graph, car, path, besideTarget, segment),
            TrafficObstacleUtils.Footprint(target, 0),
            fullCalc: true);
    }

    /// <summary>Called if this car isn't at the intersection yet, and no car that is there holds it up.</summary>
    readonly ObstacleType ComparePriorities(in CarHashData target, float targetDistanceSq)
    {
        if (target.HasState(State.IsIdle | State.WaitsForRoom)
            || targetDistanceSq >= config.CalculateDistanceToIntersectPointSq
            || DistanceToIntersection(target) <= 0)
            return ObstacleType.Undefined;
        var type = WhoGoesFirst(target, targetDistanceSq);
        return type != ObstacleType.Undefined && WaitsForThisCar(target) ? ObstacleType.Undefined : type;
    }

    readonly ObstacleType WhoGoesFirst(in CarHashData target, float targetDistanceSq)
    {
        if (car.Priority != target.Priority)
            return car.Priority < target.Priority ? ObstacleType.Intersect_3_OtherHasPriority : ObstacleType.Undefined;
        if (config.PriorityToRight)
            return (!target.HasState(State.HasCalculatedObstacle) || target.HasState(State.GivesWay)) && IsInFrontOnTheRight(target)
                ? ObstacleType.Intersect_5_PriorityToRight
                : ObstacleType.Undefined;
        var waitsAtLight = target.HasState(State.InRangeOfSemaphore) && target.HasState(State.HasCalculatedObstacle);
        return targetDistanceSq < carDistanceSq && !waitsAtLight ? ObstacleType.Intersect_4_SamePriority : ObstacleType.Undefined;
    }

    /// <summary>
    /// Whether the car that should go first waits for this one, directly or through others. If this car gave way to it, all of them
    /// would wait forever. If several cars of such a ring give way, only one may go, or all would change their minds in every frame.
    /// </summary>
    readonly bool WaitsForThisCar(in CarHashData target)
    {
        const int longestRing = 8;
        var link = target;
        for (var i = 0; i < longestRing; i++)
        {
            if (link.MainEntity != link.Entity && cars.TryGetValue(link.MainEntity, out var vehicle))
                link = vehicle;
            if (link.HasState(State.GivesWay) && link.Entity.Index < car.Entity.Index || !cars.TryGetValue(link.ObstacleEntity, out link))
                return false;
            if (link.MainEntity == car.Entity)
                return true;
        }
        return false;
    }

    /// <summary>Metres that another car has to drive to the intersection; below 0 if it has passed it.</summary>
    readonly float DistanceToIntersection(in CarHashData target)
    {
        var end = graph.GetEndPosition(crossing.IntersectedPathIndex);
        return Vector3.Distance(end, target.Position) - Vector3.Distance(end, crossing.IntersectPosition);
    }

    readonly bool IsInFrontOnTheRight(in CarHashData target)
    {
        var offset = target.Position - car.Position;
        return Vector3.Cross(car.Forward, offset).Y > 0 && Vector3.Dot(car.Forward, offset) > 0;
    }

    // Three ways to check whether the cars are at the intersection. Each returns the result for the other car first.

    readonly (bool TargetNear, bool CarNear) CompareDistances(in CarHashData target, float targetDistanceSq, bool sameNode)
    {
        var offset = config.SizeOffsetToIntersectPoint;
        var reach = car.Bounds.Extents.X + target.Bounds.Extents.Z + (sameNode && !target.HasState(State.IsIdle) ? offset : 0);
        var ownReach = car.Bounds.Extents.X + car.Bounds.Extents.Z + offset;
        return (MathF.Sqrt(targetDistanceSq) < reach, MathF.Sqrt(carDistanceSq) < ownReach);
    }

    (bool TargetNear, bool CarNear) ProjectAndCompareBounds(in CarHashData target)
    {
        var targetNear = false;
        if (!IsParkedAtStart(target))
        {
            ref readonly var path = ref graph.GetPathData(car.PathIndex);
            var onOwnPath = graph.GetClosestPoint(path, target.Position, out var segment);
            targetNear = ObstacleLayoutHelper.Intersects(
                TrafficObstacleUtils.GetBoundsNearIntersect(graph, car, path, onOwnPath, segment), TargetLayout(target), fullCalc: true);
        }
        var targetBesideCar = TrafficObstacleUtils.GetBoundsNearIntersect(
            graph, target, graph.GetPathData(crossing.IntersectedPathIndex), carOnCrossingPath.Flat(), carSegmentOnCrossingPath);
        return (targetNear, ObstacleLayoutHelper.Intersects(OwnLayout(target), targetBesideCar, fullCalc: true));
    }

    (bool TargetNear, bool CarNear) CompareBounds(in CarHashData target, float targetDistanceSq, bool sameNode)
    {
        ObstacleLayout targetLayout = TargetLayout(target), ownLayout = OwnLayout(target);
        var targetNear = !IsParkedAtStart(target)
            && MathF.Sqrt(targetDistanceSq) < Margin(target) + target.Bounds.Extents.Z
            && ObstacleLayoutHelper.Intersects(carAtCrossing, targetLayout, fullCalc: target.HasState(State.ParkingCar));
        var carNear = ObstacleLayoutHelper.Intersects(ownLayout, FootprintAt(crossing.IntersectPosition, target), fullCalc: false);
        return sameNode && !targetNear && !carNear && ArrivesSoon(target)
            ? CompareSideBySide(target, targetLayout, ownLayout)
            : (targetNear, carNear);
    }

    readonly bool ArrivesSoon(in CarHashData target) =>
        !target.HasState(State.IsIdle | State.HasCalculatedObstacle)
        && DistanceToIntersection(target) is var distance && distance > 0 && distance < config.StopDistanceBeforeIntersection;

    /// <summary>Moves each car on towards the intersection until it is level with the other, and checks whether they touch there.</summary>
    readonly (bool TargetNear, bool CarNear) CompareSideBySide(
        in CarHashData target,
        in ObstacleLayout targetLayout,
        in ObstacleLayout ownLayout)
    {
        Vector3 targetBesideCar = LevelWith(target.Position, car.Position), carBesideTarget = LevelWith(car.Position, target.Position);
        return (ObstacleLayoutHelper.Intersects(FootprintAt(carBesideTarget, car), targetLayout, fullCalc: false),
            ObstacleLayoutHelper.Intersects(FootprintAt(targetBesideCar, target), ownLayout, fullCalc: false));
    }

    readonly Vector3 LevelWith(Vector3 from, Vector3 other)
    {
        var direction = (crossing.IntersectPosition - from).Flat().Normalized();
        return from + direction * Vector3.Dot((other - from).Flat(), direction);
    }

    static ObstacleLayout FootprintAt(Vector3 position, in CarHashData car) =>
        ObstacleLayoutHelper.GetLayout(position.Flat(), car.Rotation, car.Bounds.Extents, 0, calcLimits: true);

    /// <summary>Whether the car is parked, or waits in its parking place to let others pass.</summary>
    readonly bool IsParkedAtStart(in CarHashData target) =>
        (target.HasState(State.ParkingCar) || target.HasState(State.HasObstacle) && BackingOut.BacksOut(graph, target.PathIndex))
        && BackingOut.IsInPlace(graph, target);

    readonly float Margin(in CarHashData target) => target.HasState(State.IsIdle) ? 0 : config.SizeOffsetToIntersectPoint;

    readonly ObstacleLayout TargetLayout(in CarHashData target) => TrafficObstacleUtils.Footprint(target, Margin(target));

    ObstacleLayout OwnLayout(in CarHashData target)
    {
        if (target.HasState(State.IsIdle))
        {
            if (!hasLayout)
                layout = TrafficObstacleUtils.Footprint(car, 0);
            hasLayout = true;
            return layout;
        }
        if (!hasGrownLayout)
            grownLayout = TrafficObstacleUtils.Footprint(car, config.SizeOffsetToIntersectPoint);
        hasGrownLayout = true;
        return grownLayout;
    }
}
