using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>
/// Watches one bus, tram or train: where and how long it stops, how often it changes lanes, and how well its carriages keep to the rails.
/// </summary>
sealed class LineWatch(EntityManager entities, Entity vehicle, float frameTime)
{
    /// <summary>
    /// The cosine of the largest angle between two carriages on a straight rail. In a bend, the gap between them can't be measured in a
    /// straight line.
    /// </summary>
    const float StraightRailCosine = 0.9999f;

    readonly List<(Entity Stop, float Seconds)> stays = [];
    int laps, nodeAhead;
    bool isAtStop, changesLane;

    public int Laps => laps;
    public int LaneChanges { get; private set; }
    public bool HadWrongNumberOfSeats { get; private set; }

    /// <summary>In metres, like <see cref="WorstGap"/>.</summary>
    public float FarthestOffRail { get; private set; }
    public float WorstGap { get; private set; }

    public IEnumerable<Entity> Stops => stays.Select(stay => stay.Stop).Distinct();

    /// <summary>The seconds of each stay at a stop. The last one is left out, because it may not have ended.</summary>
    public IEnumerable<float> Stays => stays.SkipLast(1).Select(stay => stay.Seconds);

    /// <summary>How often the vehicle came to another stop than on the lap before.</summary>
    public int StopsLeftOut
    {
        get
        {
            var inLine = Stops.Count();
            return Enumerable.Range(0, Math.Max(stays.Count - inLine, 0)).Count(i => stays[i].Stop != stays[i + inLine].Stop);
        }
    }

    bool WaitsForWagons => entities.IsEnabled<TrainWagonInitTag>(vehicle) || entities.IsEnabled<TrainWagonSceneInitTag>(vehicle);

    public void Update()
    {
        CountLaps();
        CheckStop();
        CheckLanes();
        if (entities.Has<TrainParentTag>(vehicle) && !WaitsForWagons)
            CheckCarriages();
    }

    void CountLaps()
    {
        var node = entities.Read<TrafficFixedRouteComponent>(vehicle).RouteNodeIndex;
        if (node < nodeAhead)
            laps++;
        nodeAhead = node;
    }

    void CheckStop()
    {
        var wasAtStop = isAtStop;
        isAtStop = entities.TryRead(vehicle, out TrafficPublicIdleComponent stop) && stop.NodeEntity != Entity.Null;
        if (isAtStop && !wasAtStop)
            stays.Add((stop.NodeEntity, 0));
        if (isAtStop)
            stays[^1] = (stop.NodeEntity, stays[^1].Seconds + frameTime);
        var seats = entities.Read<CarCapacityComponent>(vehicle);
        HadWrongNumberOfSeats |= seats.AvailableCapacity < 0 || seats.AvailableCapacity > seats.MaxCapacity;
    }

    void CheckLanes()
    {
        var did = changesLane;
        changesLane = entities.Has<TrafficChangingLaneEventTag>(vehicle) && entities.IsEnabled<TrafficChangingLaneEventTag>(vehicle);
        if (changesLane && !did)
            LaneChanges++;
    }

    void CheckCarriages()
    {
        CheckRail(vehicle);
        var ahead = vehicle;
        var wanted = entities.Read<TrainDataComponent>(vehicle).WagonOffset;
        foreach (var wagon in entities.Buffer<TrafficWagonElement>(vehicle))
        {
            CheckRail(wagon.Entity);
            CheckGap(ahead, wagon.Entity, wanted);
            ahead = wagon.Entity;
        }
    }

    void CheckRail(Entity carriage)
    {
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        var place = entities.Read<LocalTransform>(carriage).Position.Flat();
        var path = entities.Read<TrafficPathComponent>(carriage).CurrentGlobalPathIndex;
        // The carriage's path changes shortly before or after the end of the rail, so the rails before it count too.
        var off = Distance(path);
        foreach (var before in graph.GetConnectedByPaths(path))
            off = MathF.Min(off, Distance(before));
        FarthestOffRail = MathF.Max(FarthestOffRail, off);

        float Distance(int rail) => Vector3.Distance(place, graph.GetClosestPoint(rail, place).Flat());
    }

    void CheckGap(Entity ahead, Entity wagon, float wanted)
    {
        ref readonly var front = ref entities.Read<LocalTransform>(ahead);
        ref readonly var rear = ref entities.Read<LocalTransform>(wagon);
        if (Vector3.Dot(front.Forward, rear.Forward) < StraightRailCosine)
            return;
        var lengths = entities.Read<BoundsComponent>(ahead).Extents.Z + entities.Read<BoundsComponent>(wagon).Extents.Z;
        WorstGap = MathF.Max(WorstGap, MathF.Abs(Vector3.Distance(front.Position, rear.Position) - lengths - wanted));
    }
}
