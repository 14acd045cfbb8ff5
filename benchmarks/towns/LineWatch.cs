using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>
/// One bus, tram or train of a line: where and how long it stops, where it changes lanes, and how well its carriages keep to the rails.
/// </summary>
sealed class LineWatch(EntityManager entities, Entity vehicle, float frameTime)
{
    /// <summary>Between two carriages whose directions differ by more, the rail bends, and the gap is no straight line.</summary>
    const float StraightRail = 0.9999f;

    readonly List<(Entity Stop, float Seconds)> stays = [];
    int laps, nodeAhead;
    bool isAtStop, changesLane;

    public int Laps => laps;
    public int LaneChanges { get; private set; }
    public bool HasSeatsForNobody { get; private set; }

    /// <summary>Metres.</summary>
    public float FarthestOffRail { get; private set; }
    public float WorstGap { get; private set; }

    public IEnumerable<Entity> Stops => stays.Select(stay => stay.Stop).Distinct();

    /// <summary>It may still be at the last one.</summary>
    public IEnumerable<float> Stays => stays.SkipLast(1).Select(stay => stay.Seconds);

    /// <summary>How often it came to another stop than on the lap before.</summary>
    public int StopsLeftOut
    {
        get
        {
            int inLine = Stops.Count();
            return Enumerable.Range(0, Math.Max(stays.Count - inLine, 0)).Count(i => stays[i].Stop != stays[i + inLine].Stop);
        }
    }

    bool WaitsForWagons => entities.IsEnabled<TrainWagonInitTag>(vehicle) || entities.IsEnabled<TrainWagonSceneInitTag>(vehicle);

    public void Look()
    {
        CountLaps();
        LookAtStop();
        LookAtLanes();
        if (entities.Has<TrainParentTag>(vehicle) && !WaitsForWagons)
            LookAtCarriages();
    }

    void CountLaps()
    {
        int node = entities.Read<TrafficFixedRouteComponent>(vehicle).RouteNodeIndex;
        if (node < nodeAhead)
            laps++;
        nodeAhead = node;
    }

    void LookAtStop()
    {
        bool wasAtStop = isAtStop;
        isAtStop = entities.TryRead(vehicle, out TrafficPublicIdleComponent stop) && stop.NodeEntity != Entity.Null;
        if (isAtStop && !wasAtStop)
            stays.Add((stop.NodeEntity, 0));
        if (isAtStop)
            stays[^1] = (stop.NodeEntity, stays[^1].Seconds + frameTime);
        var seats = entities.Read<CarCapacityComponent>(vehicle);
        HasSeatsForNobody |= seats.AvailableCapacity < 0 || seats.AvailableCapacity > seats.MaxCapacity;
    }

    void LookAtLanes()
    {
        bool did = changesLane;
        changesLane = entities.Has<TrafficChangingLaneEventTag>(vehicle) && entities.IsEnabled<TrafficChangingLaneEventTag>(vehicle);
        if (changesLane && !did)
            LaneChanges++;
    }

    void LookAtCarriages()
    {
        LookAtRail(vehicle);
        Entity ahead = vehicle;
        float wanted = entities.Read<TrainDataComponent>(vehicle).WagonOffset;
        foreach (var wagon in entities.Buffer<TrafficWagonElement>(vehicle))
        {
            LookAtRail(wagon.Entity);
            LookAtGap(ahead, wagon.Entity, wanted);
            ahead = wagon.Entity;
        }
    }

    void LookAtRail(Entity carriage)
    {
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        Vector3 place = entities.Read<LocalTransform>(carriage).Position.Flat();
        int path = entities.Read<TrafficPathComponent>(carriage).CurrentGlobalPathIndex;
        // Its path changes shortly before or after the rail's end.
        float off = Distance(path);
        foreach (int before in graph.GetConnectedByPaths(path))
            off = MathF.Min(off, Distance(before));
        FarthestOffRail = MathF.Max(FarthestOffRail, off);

        float Distance(int rail) => Vector3.Distance(place, graph.GetClosestPoint(rail, place).Flat());
    }

    void LookAtGap(Entity ahead, Entity wagon, float wanted)
    {
        ref readonly var front = ref entities.Read<LocalTransform>(ahead);
        ref readonly var rear = ref entities.Read<LocalTransform>(wagon);
        if (Vector3.Dot(front.Forward, rear.Forward) < StraightRail)
            return;
        float lengths = entities.Read<BoundsComponent>(ahead).Extents.Z + entities.Read<BoundsComponent>(wagon).Extents.Z;
        WorstGap = MathF.Max(WorstGap, MathF.Abs(Vector3.Distance(front.Position, rear.Position) - lengths - wanted));
    }
}
