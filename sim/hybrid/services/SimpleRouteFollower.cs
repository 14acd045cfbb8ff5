/*
 * Moves entities round a closed loop of points at a steady speed. The baker copies the positions
 * of a SimpleRoute into a buffer on the follower's entity, so points that move after baking don't
 * change its path. At each fixed step the system moves the entity straight towards the point at
 * NodeIndex, and advances the index once the point is close enough.
 */
namespace Streethaul.Sim.Hybrid;

/// <summary>Points that follow one another, the first after the last.</summary>
public sealed class SimpleRoute : SceneComponent
{
    public Transform[] points = [];

    /// <summary>Draws it while debug lines are on.</summary>
    public bool showRoute;
    public Color routeColor = Color.White;

    public Transform[] Points => points;

    protected override void EachFrame()
    {
        if (!showRoute)
            return;
        // The remainder closes the loop: with three points, the last line runs from point 2 to
        // point 0.
        for (int i = 0; i < points.Length; i++)
            DebugDraw.Line(points[i].Position, points[(i + 1) % points.Length].Position, routeColor);
    }
}

public struct SimpleRouteFollowerComponent
{
    /// <summary>The point that it goes to.</summary>
    public int NodeIndex;
}

public struct SimpleRouteFollowerSettingsComponent
{
    public float MovementSpeed; // metres a second
    /// <summary>
    /// The next point becomes the target within this distance, or within the length of one step if
    /// that is longer.
    /// </summary>
    public float AchieveDistance; // metres
}

public struct SimpleRouteElement
{
    public Vector3 Position;
}

/// <summary>Lets its entity go round a route for ever.</summary>
public sealed class SimpleRouteFollowerAuthoring : SceneComponent
{
    public SimpleRoute? route;

    /// <summary>The authored object stays, and goes with the entity.</summary>
    public bool hybridEntity;
    public bool shouldFollow = true;
    public float movementSpeed = 4, achieveDistance = 0.1f;
}

sealed class SimpleRouteFollowerBaker : Baker<SimpleRouteFollowerAuthoring>
{
    protected override void Bake(SimpleRouteFollowerAuthoring follower)
    {
        // A follower without points gets no components, so the system doesn't see it. It relies on
        // this, because an empty buffer would break both its indexing and its remainder.
        if (follower.route is not { Points.Length: > 0 } route || !follower.shouldFollow)
            return;
        Entity entity = GetEntity();
        if (follower.hybridEntity)
        {
            AddComponent<CopyTransformToSceneObject>(entity);
            AddComponent(entity, new TransformRef(follower.Object));
        }
        // NodeIndex starts at 0, so the entity first goes to the first point, wherever it was
        // placed.
        AddComponent<SimpleRouteFollowerComponent>(entity);
        AddComponent(
            entity,
            new SimpleRouteFollowerSettingsComponent
            {
                MovementSpeed = follower.movementSpeed,
                AchieveDistance = follower.achieveDistance
            });
        // The order of the buffer is the order of travel, and NodeIndex counts in it.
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
            var places = chunk.Write<LocalTransform>();
            var progress = chunk.Write<SimpleRouteFollowerComponent>();
            foreach (int i in chunk)
            {
                // Measured before the move, so the check below judges the distance at the start of
                // the step.
                Vector3 way = routes[i][progress[i].NodeIndex].Position - places[i].Position;
                // At 4 metres a second and a time step of 0.02 seconds this is 0.08 metres, so an
                // AchieveDistance of 0.1 decides. At 10 metres a second it is 0.2, and the step
                // decides.
                float step = settings[i].MovementSpeed * World.Time.DeltaTime;
                places[i].Position += way.Normalized() * step;

                // A fast one would jump to and fro over the point for ever.
                if (way.Length() < Math.Max(settings[i].AchieveDistance, step))
                    progress[i].NodeIndex = (progress[i].NodeIndex + 1) % routes[i].Length;
            }
        }
    }
}
