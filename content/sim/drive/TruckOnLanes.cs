using System.Runtime.InteropServices;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Tells the city's cars on which lanes and turns the player's truck and trailer are, so that they give way to him at junctions as they do to each
/// other. As nobody knows where he is going, he counts as being on every turn that he may still be taking.
/// </summary>
sealed class TruckOnLanes : SceneComponent
{
    const float LookSeconds = 0.15f;

    /// <summary>Metres from the truck's front to a lane on which it is; long vehicles swing out.</summary>
    const float Beside = 3;

    /// <summary>Cosine between the truck and such a lane.</summary>
    const float Along = 0.6f;

    /// <summary>Metres before its beginning from which the truck counts as being on a turn.</summary>
    const float Before = 0.5f;

    /// <summary>M/s below which the truck stands, and seconds after which others no longer wait for it to move.</summary>
    const float Stands = 0.4f, Patience = 1.5f;

    /// <summary>M/s up to which others may have to wait for the truck, and it for them.</summary>
    const float Slow = 4;

    /// <summary>Cosine to the direction of a lane.</summary>
    const float Parallel = 0.97f;

    /// <summary>Metres before a junction.</summary>
    const float Arrives = 40;

    /// <summary>Seconds of his way by which he is shown nearer than he is, for he takes longer to stop than cars do.</summary>
    const float Early = 1.5f;

    /// <summary>Metres from the truck's middle to the end of its trailer.</summary>
    const float LongestVehicle = 20;

    /// <summary>Metres before such a part that must stay free, because a trailer draws in only slowly.</summary>
    const float MoreToCome = 8;

    const int NoNode = -1;

    readonly List<int> taken = [], candidates = [], fitting = [];

    /// <summary>The truck and its trailer.</summary>
    readonly List<Body> vehicles = [];
    readonly List<Entity> guests = [];
    readonly List<StopLine> stopLines = [];
    readonly List<CarHashData> reachingOver = [];
    bool mayEnter;
    Entity waitsFor;
    Query lookouts = null!;
    CarInTheWay carInTheWay = null!;
    ChosenTurns chosenTurns = null!;
    double looked = double.NegativeInfinity, moved;

    public Body truck = null!;
    public CityTraffic traffic = null!;

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    protected override void Wake()
    {
        lookouts = Entities.Query().All<TrafficRaycastObstacleComponent>();
        carInTheWay = new CarInTheWay(Entities, truck);
        chosenTurns = new ChosenTurns(Entities);
        guests.Add(Entities.Create(ComponentType.Of<TrafficGuestComponent>()));
        ShowOnly(0);
    }

    protected override void LateFrame()
    {
        if (!truck.Object.IsActiveInHierarchy || !Entities.HasSingleton<PathGraphSystem.Singleton>())
        {
            taken.Clear();
            ShowOnly(0);
            return;
        }
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        vehicles.Clear();
        vehicles.Add(truck);
        vehicles.AddRange(truck.Partners);
        taken.RemoveAll(path => !graph.Exist(path));
        if (!Entities.Exists(waitsFor)) waitsFor = Entity.Null;
        if (truck.Velocity.Length() > Stands) moved = Host.Time.Now;
        if (Host.Time.Now - looked >= LookSeconds)
        {
            looked = Host.Time.Now;
            FindLanes(graph);
            FindLanesReachedOver(graph);
            mayEnter = MayEnterJunction();
            waitsFor = Host.Time.Now - moved > Patience ? carInTheWay.Find() : Entity.Null;
            LetCarsLookOut(truck.Velocity.Length() > Slow);
        }
        var shown = 0;
        foreach (var path in taken)
            foreach (var vehicle in vehicles)
            {
                Show(graph, path, vehicle, ref shown);
                if (mayEnter && vehicle == truck) ShowArrival(graph, path, ref shown);
            }
        foreach (ref readonly var part in CollectionsMarshal.AsSpan(reachingOver)) GuestAt(shown++).Seen = part with { ObstacleEntity = waitsFor };
        ShowOnly(shown);
    }

    /// <summary>
    /// Cars needn't feel their way round a truck that queues or crosses as they do. Where they turn into the lane beside it they would take it for an obstacle,
    /// and both would wait for each other for ever.
    /// </summary>
    void LetCarsLookOut(bool isNeeded)
    {
        foreach (var vehicle in vehicles)
            if (vehicle.Object.Get<ColliderLink>()?.HybridEntityRef is { HasEntity: true } link && Entities.Has<TrafficCustomRaycastTargetTag>(link.RelatedEntity))
                Entities.SetEnabled<TrafficCustomRaycastTargetTag>(link.RelatedEntity, isNeeded);
        if (isNeeded) return;
        foreach (var chunk in lookouts)
        {
            var casts = chunk.Write<TrafficRaycastObstacleComponent>();
            foreach (var i in chunk)
            {
                casts[i].HasObstacle = false;
                casts[i].ObstacleEntity = Entity.Null;
            }
        }
    }

    void FindLanes(PathGraphSystem.Singleton graph)
    {
        var front = FrontOf(truck);
        candidates.Clear();
        foreach (var path in taken)
        {
            candidates.Add(path);
            foreach (var next in graph.GetConnectedPaths(path)) candidates.Add(next);
        }
        FindFitting(graph, candidates, front);
        if (fitting.Count == 0) FindFitting(graph, traffic.FindPaths(truck.Position, Beside), front);

        // Swinging out can take the truck off every lane for a moment: then it is still where it was.
        if (fitting.Count == 0) return;
        taken.RemoveAll(path => !fitting.Contains(path) && (!IsPast(graph, path, front) || IsPast(graph, path, RearOf(vehicles[^1]))));
        foreach (var path in fitting)
            if (!taken.Contains(path)) taken.Add(path);
    }

    void FindFitting(PathGraphSystem.Singleton graph, List<int> among, Vector3 front)
    {
        fitting.Clear();
        foreach (var path in among)
            if (!fitting.Contains(path) && Fits(graph, path, front)) fitting.Add(path);
    }

    bool Fits(PathGraphSystem.Singleton graph, int path, Vector3 front)
    {
        var on = graph.GetClosestPoint(path, front, out var segment);
        return Vector3.DistanceSquared(on.OnGround(), front.OnGround()) < Beside * Beside
            && Vector3.Dot(graph.GetDirection(path, segment), truck.Transform.Forward) > Along
            && !IsBefore(graph, path, front)
            && !IsPast(graph, path, front);
    }

    static bool IsBefore(PathGraphSystem.Singleton graph, int path, Vector3 point)
    {
        graph.GetClosestPoint(path, point, out var nearest);
        return nearest == 0 && Vector3.Dot(point - graph.GetStartPosition(path), graph.GetDirection(path, 0)) < -Before;
    }

    static bool IsPast(PathGraphSystem.Singleton graph, int path, Vector3 point)
    {
        var last = graph.GetRouteNodes(path).Length - 1;
        graph.GetClosestPoint(path, point, out var nearest);
        return nearest >= last - 1 && Vector3.Dot(point - graph.GetEndPosition(path), graph.GetDirection(path, last)) > 0;
    }

    void Show(PathGraphSystem.Singleton graph, int path, Body vehicle, ref int shown)
    {
        if (IsPast(graph, path, RearOf(vehicle)) || IsBefore(graph, path, FrontOf(vehicle))) return;
        GuestAt(shown++).Seen = Seen(graph, path, vehicle);
    }

    ref TrafficGuestComponent GuestAt(int index)
    {
        var guest = Guest(index);
        Entities.SetEnabled<TrafficGuestComponent>(guest, true);
        return ref Entities.Write<TrafficGuestComponent>(guest);
    }

    Entity Guest(int index)
    {
        if (index == guests.Count) guests.Add(Entities.Create(ComponentType.Of<TrafficGuestComponent>()));
        return guests[index];
    }

    /// <summary>Long vehicles swing out into other lanes. Those who come along there see what reaches over, and stop before it.</summary>
    void FindLanesReachedOver(PathGraphSystem.Singleton graph)
    {
        reachingOver.Clear();
        if (guests.Count == 0) GuestAt(0); // stands for the truck, also when it is on no lane of its own
        chosenTurns.Find(graph, truck.Position, LongestVehicle + Arrives);
        foreach (int path in traffic.FindPaths(truck.Position, LongestVehicle))
        {
            bool isTurn = graph.GetIntersectedPaths(path).Length > 0;
            if (taken.Contains(path) || isTurn && !chosenTurns.Contains(path)) continue;
            float more = isTurn ? 0 : MoreToCome;
            foreach (var vehicle in vehicles)
                if (LaneOverlap.Of(graph, path, vehicle) is { } part)
                {
                    graph.GetClosestPoint(path, part.Middle, out int segment);
                    reachingOver.Add(Seen(graph, path, vehicle) with
                    {
                        Position = part.Middle,
                        Forward = part.Direction,
                        Rotation = Rotations.Look(part.Direction),
                        Bounds = new BoundsComponent { Extents = new(1, 1, part.HalfLength + more) },
                        LocalPathNodeIndex = Math.Min(segment + 1, graph.GetRouteNodes(path).Length - 1),
                        DistanceToEnd = Vector3.Distance(part.Middle, graph.GetEndPosition(path)),
                        Speed = MathF.Max(0, Vector3.Dot(vehicle.Velocity, part.Direction)),
                    });
                }
        }
    }

    /// <summary>Cars that turn across somebody's way let him pass first, if they know that he comes.</summary>
    void ShowArrival(PathGraphSystem.Singleton graph, int path, ref int shown)
    {
        if (Vector3.Distance(FrontOf(truck), graph.GetEndPosition(path)) > Arrives || IsPast(graph, path, FrontOf(truck))) return;
        foreach (var next in graph.GetConnectedPaths(path))
            if (graph.GetIntersectedPaths(next).Length > 0)
            {
                var known = shown;
                Show(graph, path, truck, ref shown);
                if (shown == known) return;
                ref var seen = ref Entities.Write<TrafficGuestComponent>(guests[shown - 1]).Seen;
                seen.NextPathIndex = next;
                seen.Position += seen.Forward * MathF.Min(MathF.Max(0, seen.Speed) * Early, seen.DistanceToEnd);
                seen.States |= State.TargetLightIsGreen;
            }
    }

    /// <summary>Not while the truck waits, or has a red light ahead.</summary>
    bool MayEnterJunction()
    {
        if (truck.Velocity.Length() < Stands) return false;
        traffic.FindStopLines(FrontOf(truck), Arrives, stopLines);
        return !stopLines.Exists(line => line.Signal is JunctionSignal.Red or JunctionSignal.Yellow && Vector3.Dot(line.Direction, truck.Transform.Forward) > Parallel);
    }

    CarHashData Seen(PathGraphSystem.Singleton graph, int path, Body vehicle)
    {
        var box = VehicleBox.Of(vehicle);
        var place = MiddleOf(vehicle);
        graph.GetClosestPoint(path, place, out var segment);
        var end = graph.GetEndPosition(path);
        var points = graph.GetRouteNodes(path).Length;
        return new CarHashData
        {
            MainEntity = Guest(0),
            Position = place,
            Rotation = vehicle.Rotation,
            Forward = vehicle.Transform.Forward,
            Bounds = new BoundsComponent { Extents = box.Size / 2 },
            Destination = end,
            CurrentNodeIndex = NoNode,
            DestinationNodeIndex = NoNode,
            PathIndex = path,
            NextPathIndex = -1,
            LocalPathNodeIndex = Math.Min(segment + 1, points - 1),
            Priority = graph.GetPathData(path).Priority + 1,
            Speed = Vector3.Dot(vehicle.Velocity, vehicle.Transform.Forward),
            DistanceToEnd = IsPast(graph, path, place) ? 0 : Vector3.Distance(place, end),
            ObstacleEntity = waitsFor,
            States = Host.Time.Now - moved > Patience ? State.IsIdle : State.None,
        };
    }

    void ShowOnly(int count)
    {
        for (var i = count; i < guests.Count; i++)
        {
            if (!Entities.Exists(guests[i])) continue;
            Entities.Write<TrafficGuestComponent>(guests[i]) = default;
            Entities.SetEnabled<TrafficGuestComponent>(guests[i], false);
        }
    }

    static Vector3 MiddleOf(Body vehicle) => vehicle.Transform.ToWorld(new(0, 0, VehicleBox.Of(vehicle).Center.Z)).OnGround();
    static Vector3 FrontOf(Body vehicle) => vehicle.Transform.ToWorld(new(0, 0, VehicleBox.Of(vehicle).Max.Z));
    static Vector3 RearOf(Body vehicle) => vehicle.Transform.ToWorld(new(0, 0, VehicleBox.Of(vehicle).Min.Z));
}
