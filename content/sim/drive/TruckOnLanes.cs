using System.Runtime.InteropServices;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// Tells the city's cars on which lanes and turns the player's truck and trailer are, so that they give way to it at junctions as they do
/// to each other.
/// </summary>
sealed class TruckOnLanes : SceneComponent
{
    const float UpdateSeconds = 0.15f;

    /// <summary>After this time, others no longer expect a standing truck to drive on.</summary>
    const float StandingSeconds = 1.5f;

    /// <summary>Speed in m/s. Only below it can the truck and other cars block each other.</summary>
    const float SlowSpeed = 4;

    /// <summary>Cosine of the largest angle between the truck and a stop line's lane.</summary>
    const float ParallelCosine = 0.97f;

    /// <summary>Distance in metres from a junction at which the truck begins to count as arriving.</summary>
    const float ArrivalDistance = 40;

    /// <summary>
    /// Before a junction, cars see the truck as if it were this many seconds ahead on its path, because it takes longer to stop than they
    /// do.
    /// </summary>
    const float LeadSeconds = 1.5f;

    /// <summary>Distance in metres from the truck's middle to the end of its trailer.</summary>
    const float LongestVehicle = 20;

    /// <summary>
    /// Metres of a lane that are kept free beyond the part that the vehicle covers, because a trailer swings back only slowly.
    /// </summary>
    const float RoomForTrailer = 8;

    /// <summary>The truck and its trailer.</summary>
    readonly List<Body> vehicles = [];
    readonly List<StopLine> stopLines = [];
    readonly List<CarHashData> coveredLanes = [];
    bool mayEnter;
    Entity blockingEntity;
    Query castingCars = null!;
    LanesOfTruck lanes = null!;
    PlannedTurns planned = null!;
    LaneGuests guests = null!;
    BlockingCar blockingCar = null!;
    ChosenTurns chosenTurns = null!;
    ClosedTurns closedTurns = null!;
    double lastUpdate = double.NegativeInfinity, lastMove;

    public Body truck = null!;
    public CityTraffic traffic = null!;

    /// <summary>Returns the route that the truck's driver sees on his map; empty if there is none.</summary>
    public Func<Vector3[]> route = static () => [];

    EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    protected override void Wake()
    {
        castingCars = Entities.Query().All<TrafficRaycastObstacleComponent>();
        blockingCar = new BlockingCar(Entities, truck);
        chosenTurns = new ChosenTurns(Entities);
        closedTurns = new ClosedTurns(chosenTurns);
        planned = new PlannedTurns(truck, route);
        lanes = new LanesOfTruck(truck, traffic, planned);
        guests = new LaneGuests(Entities);
    }

    protected override void LateFrame()
    {
        if (!truck.Object.IsActiveInHierarchy || !Entities.HasSingleton<PathGraphSystem.Singleton>())
        {
            lanes.Taken.Clear();
            guests.HideOthers();
            return;
        }
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        vehicles.Clear();
        vehicles.Add(truck);
        vehicles.AddRange(truck.Partners);
        lanes.Taken.RemoveAll(path => !graph.Exist(path));
        if (!Entities.Exists(blockingEntity))
            blockingEntity = Entity.Null;
        if (truck.Velocity.Length() >= SpeedComponent.StandsBelow)
            lastMove = Host.Time.Now;
        if (Host.Time.Now - lastUpdate >= UpdateSeconds)
        {
            lastUpdate = Host.Time.Now;
            lanes.Find(graph, vehicles);
            FindCoveredLanes(graph);
            closedTurns.Find(graph, traffic, lanes.Taken, guests.Player);
            mayEnter = MayEnterJunction();
            blockingEntity = Host.Time.Now - lastMove > StandingSeconds
                ? blockingCar.Find(throughOthers: closedTurns.Barriers.Count > 0)
                : Entity.Null;
            SetDetectedByCasts(truck.Velocity.Length() > SlowSpeed);
        }
        foreach (var path in lanes.Taken)
            foreach (var vehicle in vehicles)
            {
                Show(graph, path, vehicle);
                if (mayEnter && vehicle == truck)
                    ShowArrival(graph, path);
            }
        foreach (ref readonly var part in CollectionsMarshal.AsSpan(coveredLanes))
            guests.Show(part with { ObstacleEntity = blockingEntity });
        foreach (ref readonly var barrier in CollectionsMarshal.AsSpan(closedTurns.Barriers))
            guests.Show(barrier with { ObstacleEntity = blockingEntity });
        guests.HideOthers();
    }

    /// <summary>
    /// Makes cars detect the truck by raycasts only while it drives fast. A slow truck is known by its lane, as other cars are. If rays hit
    /// it too, a car that turns into the next lane would take the truck for an obstacle, and both would wait for each other for ever.
    /// </summary>
    void SetDetectedByCasts(bool isNeeded)
    {
        foreach (var vehicle in vehicles)
            if (vehicle.Object.Get<ColliderLink>()?.HybridEntityRef is { HasEntity: true } link
                && Entities.Has<TrafficCustomRaycastTargetTag>(link.RelatedEntity))
                Entities.SetEnabled<TrafficCustomRaycastTargetTag>(link.RelatedEntity, isNeeded);
        if (isNeeded)
            return;
        foreach (var chunk in castingCars)
        {
            var casts = chunk.Write<TrafficRaycastObstacleComponent>();
            foreach (var i in chunk)
            {
                casts[i].HasObstacle = false;
                casts[i].ObstacleEntity = Entity.Null;
            }
        }
    }

    void Show(PathGraphSystem.Singleton graph, int path, Body vehicle)
    {
        if (LanesOfTruck.IsPast(graph, path, VehicleBox.RearOf(vehicle)) || LanesOfTruck.IsBefore(graph, path, VehicleBox.FrontOf(vehicle)))
            return;
        guests.Show(Seen(graph, path, vehicle));
    }

    /// <summary>
    /// Long vehicles swing out into other lanes. Cars on those lanes see the part that is covered, and stop in front of it.
    /// </summary>
    void FindCoveredLanes(PathGraphSystem.Singleton graph)
    {
        coveredLanes.Clear();
        chosenTurns.Find(graph, truck.Position, LongestVehicle + ArrivalDistance);
        foreach (var path in traffic.FindPaths(truck.Position, LongestVehicle))
        {
            var isTurn = graph.GetIntersectedPaths(path).Length > 0;
            if (lanes.Taken.Contains(path) || isTurn && !chosenTurns.Contains(path))
                continue;
            var room = isTurn ? 0 : RoomForTrailer;
            foreach (var vehicle in vehicles)
                if (LaneOverlap.Of(graph, path, vehicle) is { } part)
                {
                    graph.GetClosestPoint(path, part.Middle, out var segment);
                    coveredLanes.Add(Seen(graph, path, vehicle) with
                    {
                        Position = part.Middle,
                        Forward = part.Direction,
                        Rotation = Rotations.Look(part.Direction),
                        Bounds = new BoundsComponent { Extents = new(1, 1, part.HalfLength + room) },
                        LocalPathNodeIndex = Math.Min(segment + 1, graph.GetRouteNodes(path).Length - 1),
                        DistanceToEnd = Vector3.Distance(part.Middle, graph.GetEndPosition(path)),
                        Speed = MathF.Max(0, Vector3.Dot(vehicle.Velocity, part.Direction)),
                    });
                }
        }
    }

    /// <summary>Cars that turn across the truck's path let it pass first, but only if they know that it will enter the junction.</summary>
    void ShowArrival(PathGraphSystem.Singleton graph, int path)
    {
        if (Vector3.Distance(VehicleBox.FrontOf(truck), graph.GetEndPosition(path)) > ArrivalDistance
            || LanesOfTruck.IsPast(graph, path, VehicleBox.FrontOf(truck)))
            return;
        foreach (var next in graph.GetConnectedPaths(path))
            if (graph.GetIntersectedPaths(next).Length > 0 && !planned.Exclude(graph, next))
            {
                var known = guests.Count;
                Show(graph, path, truck);
                if (guests.Count == known)
                    return;
                ref var seen = ref guests.Last;
                seen.NextPathIndex = next;
                seen.Position += seen.Forward * MathF.Min(MathF.Max(0, seen.Speed) * LeadSeconds, seen.DistanceToEnd);
                seen.States |= State.TargetLightIsGreen;
            }
    }

    /// <summary>
    /// Whether cars have to expect the truck to enter the next junction. They don't while it stands, or while there is a red or yellow
    /// light ahead.
    /// </summary>
    bool MayEnterJunction()
    {
        if (truck.Velocity.Length() < SpeedComponent.StandsBelow)
            return false;
        traffic.FindStopLines(VehicleBox.FrontOf(truck), ArrivalDistance, stopLines);
        return !stopLines.Exists(line =>
            line.Signal is JunctionSignal.Red or JunctionSignal.Yellow
            && Vector3.Dot(line.Direction, truck.Transform.Forward) > ParallelCosine);
    }

    CarHashData Seen(PathGraphSystem.Singleton graph, int path, Body vehicle)
    {
        var seen = TrafficGuestComponent.StandingOn(graph, path, MiddleOf(vehicle));
        return seen with
        {
            MainEntity = guests.Player,
            Rotation = vehicle.Rotation,
            Forward = vehicle.Transform.Forward,
            Bounds = new BoundsComponent { Extents = VehicleBox.Of(vehicle).Size / 2 },
            Priority = seen.Priority + 1,
            Speed = Vector3.Dot(vehicle.Velocity, vehicle.Transform.Forward),
            DistanceToEnd = LanesOfTruck.IsPast(graph, path, seen.Position) ? 0 : seen.DistanceToEnd,
            ObstacleEntity = blockingEntity,
            States = Host.Time.Now - lastMove > StandingSeconds ? State.IsIdle : State.None,
        };
    }

    static Vector3 MiddleOf(Body vehicle) => vehicle.Transform.ToWorld(new(0, 0, VehicleBox.Of(vehicle).Center.Z)).OnGround();
}
