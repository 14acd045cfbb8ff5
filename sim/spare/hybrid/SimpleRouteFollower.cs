namespace Streethaul.Sim.Hybrid;

/// <summary>A closed route: the last point is followed by the first.</summary>
public sealed class SimpleRoute : SceneComponent
{
    public Transform[] points = [];

    /// <summary>Whether the route is drawn while debug lines are on.</summary>
    public bool showRoute;
    public Color routeColor = Color.White;

    public Transform[] Points => points;

    protected override void EachFrame()
    {
        if (!showRoute)
            return;
        for (var i = 0; i < points.Length; i++)
            DebugDraw.Line(points[i].Position, points[(i + 1) % points.Length].Position, routeColor);
    }
}

public struct SimpleRouteFollowerComponent
{
    /// <summary>The index of the point to which the entity moves.</summary>
    public int NodeIndex;
}

public struct SimpleRouteFollowerSettingsComponent
{
    public float MovementSpeed; // metres a second
    public float AchieveDistance; // metres
}

public struct SimpleRouteElement
{
    public Vector3 Position;
}

/// <summary>Moves its entity along a closed route without end.</summary>
public sealed class SimpleRouteFollowerAuthoring : SceneComponent
{
    public SimpleRoute? route;

    /// <summary>Whether the authored scene object remains and follows the entity.</summary>
    public bool hybridEntity;
    public bool shouldFollow = true;
    public float movementSpeed = 4, achieveDistance = 0.1f;
}

sealed class SimpleRouteFollowerBaker : Baker<SimpleRouteFollowerAuthoring>
{
    protected override void Bake(SimpleRouteFollowerAuthoring follower)
    {
        if (follower.route is not { Points.Length: > 0 } route || !follower.shouldFollow)
            return;
        var entity = GetEntity();
        if (follower.hybridEntity)
        {
            AddComponent<CopyTransformToSceneObject>(entity);
            AddComponent(entity, new TransformRef(follower.Object));
        }
        AddComponent<SimpleRouteFollowerComponent>(entity);
        AddComponent(
            entity,
            new SimpleRouteFollowerSettingsComponent
            {
                MovementSpeed = follower.movementSpeed,
                AchieveDistance = follower.achieveDistance
            });
        var points = AddBuffer<SimpleRouteElement>(entity);
        foreach (var point in route.Points)
            points.Add(new SimpleRouteElement { Position = point.Position });
    }
}

[RunsIn<FixedStepGroup>]
public sealed class SimpleRouteFollowerSystem : EntitySystem
{
    Query followers = null!;

    protected override void OnCreate()
    {
        followers = Entities.Query()
            .All<SimpleRouteFollowerSettingsComponent, DynamicBuffer<SimpleRouteElement>, LocalTransform, SimpleRouteFollowerComponent>();
        RunsOnlyWith(followers);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in followers)
        {
            var settings = chunk.Read<SimpleRouteFollowerSettingsComponent>();
            var routes = chunk.Read<DynamicBuffer<SimpleRouteElement>>();
            var transforms = chunk.Write<LocalTransform>();
            var progress = chunk.Write<SimpleRouteFollowerComponent>();
            foreach (var i in chunk)
            {
                var offset = routes[i][progress[i].NodeIndex].Position - transforms[i].Position;
                var step = settings[i].MovementSpeed * World.Time.DeltaTime;
                transforms[i].Position += offset.Normalized() * step;

                // A fast entity may move farther than AchieveDistance in one step. If that distance alone counted, the entity would jump
                // back and forth over the point for ever.
                if (offset.Length() < Math.Max(settings[i].AchieveDistance, step))
                    progress[i].NodeIndex = (progress[i].NodeIndex + 1) % routes[i].Length;
            }
        }
    }
}
