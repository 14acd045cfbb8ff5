/*
 * Schedules DetourJob for pedestrians who ask for a new target and have no detour yet, and holds
 * the rectangle geometry that the job and Detour use. HasIntersectionSlab tells whether a car is
 * in the way, GetOverlappedBoundsNoAlloc joins cars that stand close together, and GetPointByIndex
 * names the corners. The methods work on the ground plane, so callers flatten positions first.
 */
using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Plans a detour round the car that blocks a pedestrian's straight line. If no detour is possible, he turns back.</summary>
[CreatedOnRequest]
[RunsIn<NavSimulationGroup>]
[RunsAfter<NpcRecalculateNavTargetSystem>]
public sealed class LocalAvoidanceObstacleSystem : EntitySystem
{
    /// <summary>
    /// Compared with the squared distance between two car centres, so cars more than 10 apart are
    /// skipped before the costlier overlap test.
    /// </summary>
    const float MergeDistanceSq = 10 * 10;

    Query people = null!;

    protected override void OnCreate()
    {
        // A pedestrian with a running detour is left out until DisableAvoidanceSystem has cleared
        // it. EnabledNavigationTag may be on or off, since the job switches it on.
        people = Entities.Query()
            .All<LocalAvoidanceAgentTag, UpdateNavTargetTag, LocalToWorld, CircleColliderComponent>()
            .All<DynamicBuffer<PathPointAvoidanceElement>, NavAgentSteeringComponent, NavAgentComponent, DestinationComponent>()
            .None<CustomMovementTag>()
            .Off<PathLocalAvoidanceEnabledTag>()
            .Present<EnabledNavigationTag>();
        RunsOnlyWith(people);
        RunsOnlyWith<CarHashMapSystem.Singleton>();
    }

    protected override void OnUpdate() => people.RunParallel(new DetourJob
    {
        Entities = Entities,
        Cars = Entities.Singleton<CarHashMapSystem.Singleton>().CarHashMap!,
        Settings = Entities.Singleton<ObstacleAvoidanceSettingsReference>().SettingsReference,
        Timestamp = (float)World.Time.ElapsedTime,
    });

    /// <summary>Whether a line on the ground enters the rectangle from outside. The rectangle's limits must have been computed.</summary>
    public static bool HasIntersectionSlab(Vector3 start, Vector3 end, in ObstacleLayout layout)
    {
        // X and Y hold the least and greatest X, Z and W the least and greatest Z. Lines wholly to
        // one side of this box are dropped without any rotation.
        var limits = layout.Limits;
        if (MathF.Min(start.X, end.X) > limits.Y || MathF.Max(start.X, end.X) < limits.X
            || MathF.Min(start.Z, end.Z) > limits.W || MathF.Max(start.Z, end.Z) < limits.Z)
            return false;
        var toLayout = Quaternion.Conjugate(layout.GetRotation());
        var from = Vector3.Transform(start - layout.GetPosition(), toLayout);
        // The tiny addition keeps a line that runs along an axis of the rectangle from dividing by
        // 0.
        var offset = Vector3.Transform(end - layout.GetPosition(), toLayout) - from + new Vector3(1e-7f);
        var half = layout.GetStaticExtents();
        var one = (-half - from) / offset;
        var other = (half - from) / offset;
        // These are fractions of the line: the last side entered and the first one left. For half
        // a width of 1, a line from x = -3 to 3 through the middle enters at 0.33 and leaves at
        // 0.67, so it hits. One that starts at x = 0 gets a negative entry and doesn't count.
        var enter = MathF.Max(MathF.Min(one.X, other.X), MathF.Min(one.Z, other.Z));
        var leave = MathF.Min(MathF.Max(one.X, other.X), MathF.Max(one.Z, other.Z));
        return leave >= enter && enter is >= 0 and <= 1;
    }

    /// <summary>Returns the box round a car and all cars that touch it, each enlarged by the avoidance offset.</summary>
    public static void GetOverlappedBoundsNoAlloc(
        MultiMap<int, CarHashEntityComponent> carHashMap,
        in CarHashEntityComponent sourceCar,
        HashCell centerCoords,
        ObstacleAvoidanceSettingsData config,
        out bool overlapFound,
        out Bounds combinedBounds)
    {
        overlapFound = false;
        var source = LayoutOf(sourceCar, config);
        var limits = source.Limits;
        foreach (var key in GroundCells.Around(centerCoords))
            foreach (ref readonly var other in carHashMap[key])
            {
                if (other.Entity == sourceCar.Entity
                    || Vector3.DistanceSquared(other.Middle.Flat(), sourceCar.Middle.Flat()) > MergeDistanceSq)
                    continue;
                var layout = LayoutOf(other, config);
                // Compared with the source car, not with the growing box, so a car that touches
                // only a neighbour isn't joined.
                if (!ObstacleLayoutHelper.Intersects(source, layout, fullCalc: true))
                    continue;
                overlapFound = true;
                limits.X = MathF.Min(limits.X, layout.Limits.X);
                limits.Y = MathF.Max(limits.Y, layout.Limits.Y);
                limits.Z = MathF.Min(limits.Z, layout.Limits.Z);
                limits.W = MathF.Max(limits.W, layout.Limits.W);
            }
        var height = sourceCar.BoundsExtents.Y;
        // Limits of -2 to 2 joined with 1 to 5 give -2 to 5, so a centre of 1.5 and an extent of
        // 3.5.
        combinedBounds = Bounds.FromMinMax(new Vector3(limits.X, -height, limits.Z), new Vector3(limits.Y, height, limits.W));
    }

    /// <summary>Returns a corner, counted round the rectangle. Any index but 1 to 3 gives the first.</summary>
    public static Vector3 GetPointByIndex(in ObstacleLayout layout, int index) => index switch
    {
        1 => layout.LeftTopPoint,
        2 => layout.RightTopPoint,
        3 => layout.RightBottomPoint,
        _ => layout.LeftBottomPoint,
    };

    static ObstacleLayout LayoutOf(in CarHashEntityComponent car, ObstacleAvoidanceSettingsData config) =>
        new(car.Middle.Flat(), car.Rotation, car.BoundsExtents, config.ObstacleAvoidanceOffset, calcLimits: true);
}
