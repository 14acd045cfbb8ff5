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
    internal required TrafficCommonSettingsConfigBlob Common { get; init; }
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
    /// Plans the next check when one is due. Returns true if the car has to look at the other lanes now, which isn't so in the first call.
    /// After a long stop, the missed checks follow one per frame.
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
        ref readonly var transform = ref chunk.Read<LocalTransform>()[i];
        ref readonly var path = ref chunk.Read<TrafficPathComponent>()[i];
        var ownLane = path.CurrentGlobalPathIndex;
        if (!Graph.Exist(ownLane))
            return false;
        var lanes = Graph.GetParallelPaths(ownLane, includeOpposite: false);
        if (lanes.IsEmpty || chunk.Read<TrafficDestinationComponent>()[i].DistanceToEndOfPath <= Config.MaxDistanceToEndOfPath)
            return false;
        var own = LaneCars.Ahead(Cars, ownLane, chunk.Entities[i], transform);
        var lane = FindLane(chunk, i, lanes, own, out var isForced);
        if (lane == NoLane
            || path.LocalPathNodeIndex == 0
            || IsTooCloseBehind(own, chunk.Read<BoundsComponent>()[i].ForwardPoint(transform.Position, transform.Forward)))
            return false;
        return FindJoiningPoint(chunk, i, lane, out var point, out var waypoint)
            && (isForced || IsGoodToJoin(chunk, i, lane, point, waypoint))
            && Turn(chunk, i, lane, point, waypoint, isForced);
    }

    /// <summary>Returns the lane that the car is forced to take, or else the one to which it wants to change, or -1.</summary>
    int FindLane(Chunk chunk, int i, ReadOnlySpan<int> lanes, in LaneCars own, out bool isForced)
    {
        ref var laneChange = ref chunk.Write<TrafficChangeLaneComponent>()[i];
        var forced = TakeForcedLane(ref laneChange, lanes, out var wasForced);
        isForced = forced != NoLane;
        if (isForced)
            return forced;
        var car = chunk.Entities[i];
        var wantsToChange = !wasForced && PlanRandomChange(ref laneChange, car);
        return ChooseLane(lanes, own, car, chunk.Read<LocalTransform>()[i], chunk.Read<TrafficTypeComponent>()[i], wantsToChange);
    }

    /// <summary>Finds where the car would join the lane. Returns false if the lane ends before.</summary>
    /// <param name="waypoint">The waypoint of the lane after that point.</param>
    bool FindJoiningPoint(Chunk chunk, int i, int lane, out Vector3 point, out int waypoint)
    {
        ref readonly var path = ref chunk.Read<TrafficPathComponent>()[i];
        return TrafficChangeLaneUtils.GetTargetLanePositionAndIndex(
            chunk.Read<SpeedComponent>()[i].Value,
            chunk.Read<LocalTransform>()[i].Position,
            Graph,
            Config,
            Common,
            path.CurrentGlobalPathIndex,
            lane,
            path.LocalPathNodeIndex - 1,
            out waypoint,
            out point);
    }

    /// <summary>Whether the car may change there without being forced to.</summary>
    bool IsGoodToJoin(Chunk chunk, int i, int lane, Vector3 point, int waypoint) =>
        !HasStandingCarBefore(point, lane, chunk.Read<LocalTransform>()[i])
        && !IsNearIntersection(lane, point)
        && !IsClosedTo(chunk.Read<TrafficTypeComponent>()[i], lane, waypoint - 1);

    /// <summary>Sends the car to the lane. Returns false if another car is in the way, unless the change is forced.</summary>
    bool Turn(Chunk chunk, int i, int lane, Vector3 point, int waypoint, bool isForced) =>
        TrafficChangeLaneUtils.CalcTargetLaneObstacles(
            Graph,
            chunk.Entities[i],
            point,
            lane,
            waypoint,
            EntityGraph.TryToGetSourceNode(lane),
            Common.DefaultLaneSpeed,
            ref chunk.Write<TrafficDestinationComponent>()[i],
            ref chunk.Write<TrafficPathComponent>()[i],
            ref chunk.Write<TrafficChangeLaneComponent>()[i],
            ref chunk.Write<TrafficTargetDirectionComponent>()[i],
            chunk.Read<LocalTransform>()[i],
            Cars,
            Config,
            ignoreCars: isForced,
            checkNextObstacles: false);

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
        foreach (ref readonly var other in Cars[lane])
            if (other.Speed < SpeedComponent.StandsBelow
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
