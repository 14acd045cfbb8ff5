using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>A route that buses, trams or trains drive in a loop. Its last path has to end where the first one starts.</summary>
public sealed class TrafficPublicRoute : TrafficRoute
{
    public VehicleDataCollection? vehicleDataCollection;
    public int maxVehicleCount = 3;

    /// <summary>Smallest distance to the route's other vehicles at which a new one is spawned, in metres.</summary>
    public float preferedIntervalDistance = 10;
    public bool ignoreCamera;
    public TrafficPublicType trafficPublicType = TrafficPublicType.Bus;
    [HideInView] public int vehicleModel;
}

/// <summary>Data of the route's nodes that is needed until the road network has been baked.</summary>
[BakingOnly]
public struct TrafficPublicRouteTempBakingData
{
    /// <summary>One for each node of the route.</summary>
    public TrafficPublicRouteNodeTempData[] RouteNodes;
}

public struct TrafficPublicRouteNodeTempData
{
    public int PathInstanceId;
    public Entity TrafficNodeScopeEntity;
    public int SourceLaneIndex;

    /// <summary>Whether new vehicles get the rotation of the road node here.</summary>
    public bool InitRotation;

    /// <summary>Whether the path is one of the node's own lanes, and not one that leads out of its road piece.</summary>
    public bool RightPathDirection;
}

sealed class TrafficPublicRouteBaker : Baker<TrafficPublicRoute>
{
    readonly List<TrafficPublicRouteNodeTempData> nodes = [];
    DynamicBuffer<FixedRouteNodeElement> places = null!;

    protected override void Bake(TrafficPublicRoute route)
    {
        if (route.Routes.Any(path => path is null || path.IsDestroyed || path.SourceTrafficNode is null))
        {
            Log.Info($"TrafficPublicRoute {route.Object.Name} has null path or node!");
            return;
        }
        nodes.Clear();
        var entity = CreateAdditionalEntity();
        AddComponent(entity, new TrafficPublicRouteSettings
        {
            MaxVehicleCount = route.maxVehicleCount,
            PreferredIntervalDistanceSQ = route.preferedIntervalDistance * route.preferedIntervalDistance,
            IgnoreCamera = route.ignoreCamera,
            TrafficPublicType = route.trafficPublicType,
            VehicleModel = route.vehicleModel,
        });
        AddComponent<TrafficPublicRouteCapacityComponent>(entity);
        places = AddBuffer<FixedRouteNodeElement>(entity);
        foreach (var path in route.Routes)
            AddPath(route, path);
        AddComponent(entity, new TrafficPublicRouteTempBakingData { RouteNodes = [.. nodes] });
    }

    void AddPath(TrafficPublicRoute route, Path path)
    {
        var source = path.SourceTrafficNode!;
        var type = route.GetNodeType(path);
        var arrives = type == TrafficRoute.NodeType.EndTransition;
        var position = arrives ? route.GetSourceTransitionPoint(path, isSource: false) : path.WayPoints[0].Transform.Position;
        var node = new TrafficPublicRouteNodeTempData
        {
            PathInstanceId = ObjectUtils.GetInstanceID(path),
            TrafficNodeScopeEntity = GetEntity(source),
            SourceLaneIndex = path.SourceLaneIndex,
            InitRotation = type == TrafficRoute.NodeType.Default,
            RightPathDirection = source.HasPath(path, externalDirection: false),
        };
        Add(node, new FixedRouteNodeElement
        {
            Position = position,
            Rotation = GetRotationOnLane(path, position),
            CustomLocalTargetWaypointIndex = arrives ? path.GetTargetWaypointIndexByPoint(position) : -1,
        });
        if (type != TrafficRoute.NodeType.StartTransition)
            return;

        var start = route.GetSourceTransitionPoint(path, isSource: true);
        if (start.IsNone())
            return;
        var transition = route.GetTransition(path, isSource: true)!;
        var end = route.GetSourceTransitionPoint(transition.TargetPath, isSource: false);
        Add(node, new FixedRouteNodeElement
        {
            Position = start,
            Rotation = MathUtilMethods.LookRotationSafe(end - position),
            CustomLocalTargetWaypointIndex = -1,
            NodeType = FixedRouteNodeType.ChangeLane,
            CustomSpeedLimit = transition.SpeedLimit / 3.6f,
        });
    }

    /// <summary>The rotation of the lane's first node can't be used: it may face out of its road piece while the lane leads in.</summary>
    static Quaternion GetRotationOnLane(Path path, Vector3 place)
    {
        PathHelper.GetAttachPoint(path, place, out var segment);
        return path.WayPoints.Count > 1
            ? MathUtilMethods.LookRotationSafe(path.WayPoints[segment + 1].Transform.Position - path.WayPoints[segment].Transform.Position)
            : path.SourceTrafficNode!.Transform.Rotation;
    }

    void Add(in TrafficPublicRouteNodeTempData node, FixedRouteNodeElement place)
    {
        place.PathKey = -1;
        places.Add(place);
        nodes.Add(node);
    }
}
