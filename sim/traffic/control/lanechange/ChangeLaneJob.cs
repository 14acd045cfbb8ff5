using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A car changes lanes because it is forced to, because the lane beside its own is emptier, to
/// overtake, or now and then at random. All but forced changes wait until the new lane is free.
/// </summary>
readonly struct ChangeLaneJob : IChunkJob
{
    const int NoLane = -1;

    internal required EntityManager Entities { get; init; }
    internal required PathGraphSystem.Singleton Graph { get; init; }
    internal required TrafficNodeResolverSystem.RuntimePathDataRef EntityGraph { get; init; }
    internal required CarHashMap Cars { get; init; }
    internal required TrafficChangeLaneConfig Config { get; init; }
    internal required float DefaultLaneSpeed { get; init; }
    internal required float CurrentTime { get; init; }

    public void Execute(Chunk chunk)
    {
        var laneChanges = chunk.Write<TrafficChangeLaneComponent>();
        var transforms = chunk.Read<LocalTransform>();
        var changesLane = chunk.Enabled<TrafficChangingLaneEventTag>();
        foreach (var i in chunk)
            if (PlanCheck(ref laneChanges[i], chunk.Entities[i], transforms[i].Position) && TryChangeLane(chunk, i))
                changesLane[i] = true;
    }

    /// <summary>
    /// Plans the next check when the last one is due. Returns true if the car has to look at the other lanes now, which isn't so in the
    /// first call. After a long stop, the missed checks follow one per frame.
    /// </summary>
    bool PlanCheck(ref TrafficChangeLaneComponent laneChange, Entity car, Vector3 position)
    {
        if (laneChange.ForceLaneIndex != NoLane)
            return true;
        if (laneChange.CheckTimeStamp > CurrentTime)
            return false;
        var interval = VantrelMathematicsExtension.GetRandomGen(CurrentTime, car.Index, position)
            .NextFloat(Config.MinCheckFrequency, Config.MaxCheckFrequency);
        var isFirst = laneChange.CheckTimeStamp == 0;
        laneChange.CheckTimeStamp = (isFirst ? CurrentTime : laneChange.CheckTimeStamp) + interval;
        return !isFirst;
    }

    bool TryChangeLane(Chunk chunk, int i)
    {
        var car = chunk.Entities[i];
        ref readonly var transform = ref chunk.Read<LocalTransform>()[i];
        ref var path = ref chunk.Write<TrafficPathComponent>()[i];
        ref var destination = ref chunk.Write<TrafficDestinationComponent>()[i];
        ref var laneChange = ref chunk.Write<TrafficChangeLaneComponent>()[i];
        var ownLane = path.CurrentGlobalPathIndex;
        if (!Graph.Exist(ownLane))
            return false;
        var lanes = Graph.GetParallelPaths(ownLane, includeOpposite: false);
        if (lanes.IsEmpty || destination.DistanceToEndOfPath <= Config.MaxDistanceToEndOfPath)
            return false;

        var lane = TakeForcedLane(ref laneChange, lanes, out var wasForced);
        var isForced = lane != NoLane;
        var own = LaneCars.Ahead(Cars, ownLane, car, transform);
        if (!isForced)
        {
            var wantsToChange = !wasForced && PlanRandomChange(ref laneChange, car);
            var type = chunk.Read<TrafficTypeComponent>()[i];
            lane = ChooseLane(lanes, own, car, transform, type, wantsToChange);
            if (lane == NoLane)
                return false;
        }
        var bounds = chunk.Read<BoundsComponent>()[i];
        if (IsTooCloseBehind(own, bounds.ForwardPoint(transform.Position, transform.Forward)) || path.LocalPathNodeIndex == 0)
            return false;

        var offset = Config.MinChangeLaneOffset
            + chunk.Read<SpeedComponent>()[i].Value / DefaultLaneSpeed * (Config.MaxChangeLaneOffset - Config.MinChangeLaneOffset);
        if (!TrafficChangeLaneUtils.GetTargetLanePositionAndIndex(
                Graph,
                transform.Position,
                ownLane,
                lane,
                path.LocalPathNodeIndex - 1,
                offset,
                out var targetNode,
                out var joiningPoint)
            || !isForced
                && (HasStandingCarBefore(joiningPoint, lane, transform)
                    || IsNearIntersection(lane, joiningPoint)
                    || IsClosedTo(chunk.Read<TrafficTypeComponent>()[i], lane, targetNode - 1)))
            return false;
        return TrafficChangeLaneUtils.CalcTargetLaneObstacles(
            Graph,
            car,
            joiningPoint,
            lane,
            targetNode,
            EntityGraph.TryToGetSourceNode(lane),
            DefaultLaneSpeed,
            ref destination,
            ref path,
            ref laneChange,
            ref chunk.Write<TrafficTargetDirectionComponent>()[i],
            transform,
            Cars,
            Config,
            ignoreCars: isForced,
            checkNextObstacles: false);
    }

    /// <summary>Returns the lane that the car is forced to take. A lane that isn't beside the car's own is ignored.</summary>
    static int TakeForcedLane(ref TrafficChangeLaneComponent laneChange, ReadOnlySpan<int> lanes, out bool wasForced)
    {
        var forced = laneChange.ForceLaneIndex;
        wasForced = forced != NoLane;
        laneChange.ForceLaneIndex = NoLane;
        return lanes.Contains(forced) ? forced : NoLane;
    }

    /// <summary>
    /// Returns true if a random lane change is due, and plans the next one: by the driver's own interval if it is set, else by the chance
    /// for all cars.
    /// </summary>
    bool PlanRandomChange(ref TrafficChangeLaneComponent laneChange, Entity car)
    {
        ref var next = ref laneChange.RandomEventTimeStamp;
        if (laneChange.ForceChangeDuration.X != 0)
        {
            if (next == 0)
            {
                next = CurrentTime + VantrelMathematicsExtension.GetRandomValue(laneChange.ForceChangeDuration, CurrentTime, car.Index);
                return false;
            }
            if (CurrentTime < next)
                return false;
            next = 0;
            return true;
        }
        if (Config.RandomChangeLaneChance <= 0 || CurrentTime < next)
            return false;
        var isFirst = next == 0;
        next = CurrentTime + Config.RandomChangeLaneFrequency;
        return !isFirst
            && VantrelMathematicsExtension.ChanceDropped(
                Config.RandomChangeLaneChance,
                VantrelMathematicsExtension.GetRandomGen(CurrentTime, car));
    }

    int ChooseLane(
        ReadOnlySpan<int> lanes,
        in LaneCars own,
        Entity car,
        in LocalTransform transform,
        TrafficTypeComponent type,
        bool wantsToChange)
    {
        if (!wantsToChange)
        {
            var isBlocked = own.DistanceToNearest < Config.MinDistanceToLastCarInLane && own.Count >= Config.MinCarsToChangeLane;
            if (!isBlocked)
                return NoLane;
            var emptier = Emptiest(lanes, own.Count - Config.MinCarDiffToChangeLane, car, transform, type);
            if (emptier != NoLane || !Overtakes(car, own.Nearest.Entity))
                return emptier;
        }
        return Emptiest(lanes, int.MaxValue, car, transform, type);
    }

    /// <summary>Of the lanes that are open to the car, returns the first of those with the fewest cars ahead.</summary>
    int Emptiest(ReadOnlySpan<int> lanes, int mostCars, Entity car, in LocalTransform transform, TrafficTypeComponent type)
    {
        var emptiest = NoLane;
        var fewest = int.MaxValue;
        foreach (var lane in lanes)
        {
            if ((Graph.GetPathData(lane).TrafficGroup & type.TrafficGroup) == 0)
                continue;
            var count = LaneCars.CountAhead(Cars, lane, car, transform);
            if (count > mostCars || count >= fewest)
                continue;
            fewest = count;
            emptiest = lane;
        }
        return emptiest;
    }

    /// <summary>Whether the car ahead is slower by enough, or has so low a top speed that it always will be on this lane.</summary>
    bool Overtakes(Entity car, Entity ahead)
    {
        if (Config.MaxSpeedDiff <= 0
            || !Entities.TryRead(ahead, out SpeedComponent other)
            || !Entities.TryRead(car, out SpeedComponent own))
            return false;
        if (own.Value - other.Value >= Config.MaxSpeedDiff)
            return true;
        return Entities.TryRead(ahead, out TrafficSettingsComponent otherSettings)
            && Entities.TryRead(car, out TrafficSettingsComponent ownSettings)
            && own.LaneLimit > otherSettings.MaxSpeed
            && ownSettings.MaxSpeed - otherSettings.MaxSpeed >= Config.MaxSpeedDiff;
    }

    bool IsTooCloseBehind(in LaneCars own, Vector3 front) =>
        own.Count > 0 && Vector3.DistanceSquared(front, own.Nearest.BackwardPoint) < Config.MinSafetyDistanceSq;

    /// <summary>
    /// Whether a car stands on the new lane between this one and the joining point. This one would have to stop for it halfway, and then
    /// block both lanes.
    /// </summary>
    bool HasStandingCarBefore(Vector3 joiningPoint, int lane, in LocalTransform transform)
    {
        const float standing = 0.5f; // metres per second
        foreach (ref readonly var other in Cars[lane])
            if (other.Speed < standing
                && Vector3.Dot(other.ForwardPoint - transform.Position, transform.Forward) > 0
                && Vector3.Dot(joiningPoint - other.BackwardPoint, transform.Forward) > 0)
                return true;
        return false;
    }

    bool IsNearIntersection(int lane, Vector3 joiningPoint)
    {
        if (!Config.CheckTheIntersectedPaths)
            return false;
        foreach (ref readonly var crossing in Graph.GetIntersectedPaths(lane))
            if (Vector3.DistanceSquared(crossing.IntersectPosition, joiningPoint) <= Config.MaxDistanceToIntersectedPathSQ
                && (!Config.IgnoreEmptyIntersects || Cars.HasCars(crossing.IntersectedPathIndex)))
                return true;
        return false;
    }

    bool IsClosedTo(TrafficTypeComponent type, int lane, int waypoint) =>
        Graph.GetPathData(lane).HasOption(PathOptions.HasCustomNode) && !Graph.GetPathNodeData(lane, waypoint).IsAvailable(type);
}
