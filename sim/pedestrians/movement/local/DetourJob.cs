/*
 * Turns a request for a new route into one or two corner points round the car that blocks a
 * pedestrian. Execute first confirms that this car is still near and in the way. If the car stands
 * too steeply, or covers the target and no other point is found, it swaps the destination back.
 * Otherwise RectangleRound gives the rectangle, Detour picks its corners, and they go into the
 * path buffer, whose first point becomes the steering target. LocalAvoidanceObstacleSystem
 * schedules the job and supplies the geometry; FollowAvoidanceSystem then works through the
 * buffer.
 */
using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Plans a detour for each pedestrian who needs to get round a car.</summary>
struct DetourJob : IChunkJob
{
    public EntityManager Entities;
    public MultiMap<int, CarHashEntityComponent> Cars;
    public ObstacleAvoidanceSettingsData Settings;
    public float Timestamp;

    public readonly void Execute(Chunk chunk)
    {
        var places = chunk.Read<LocalToWorld>();
        var colliders = chunk.Read<CircleColliderComponent>();
        var paths = chunk.Read<DynamicBuffer<PathPointAvoidanceElement>>();
        var steerings = chunk.Write<NavAgentSteeringComponent>();
        var navigations = chunk.Write<NavAgentComponent>();
        var destinations = chunk.Write<DestinationComponent>();
        var asks = chunk.Enabled<UpdateNavTargetTag>();
        var isAvoiding = chunk.Enabled<PathLocalAvoidanceEnabledTag>();
        var isNavigating = chunk.Enabled<EnabledNavigationTag>();
        foreach (var i in chunk)
        {
            // The request is used up even if no detour follows, so nothing is planned again until
            // the tag is switched on anew.
            asks[i] = false;
            ref var navigation = ref navigations[i];
            if (navigation.ObstacleEntity == Entity.Null)
                continue;
            // Stays 0 on the early exits below; only a detour that has been written sets it to 1.
            navigation.HasPath = 0;
            var walker = new Walker(chunk.Entities[i], places[i].Position, colliders[i].Radius, destinations[i].Value);
            if (!FindBlockingCar(walker, navigation.ObstacleEntity, out var car))
                continue;
            // The slope comes first, so FreeTarget moves the target only for a car that passes it.
            // A forward axis with a Y of 0.5 or -0.5 gives 30 degrees.
            if (PitchOf(car) > Settings.MaxSurfaceAngle
                || Settings.CheckTargetAvailability && !FreeTarget(walker, car, ref destinations[i]))
            {
                destinations[i] = destinations[i].SwapBack();
                continue;
            }
            var detour = new Detour(RectangleRound(car, walker), walker, destinations[i].Value, Settings.AchieveDistanceSQ);
            if (detour.TakesFirst)
                paths[i].Add(new PathPointAvoidanceElement(detour.First));
            if (detour.TakesSecond)
                paths[i].Add(new PathPointAvoidanceElement(detour.Second));
            // Index 0 exists, because Detour takes the first corner whenever it doesn't take the
            // second.
            steerings[i] = new NavAgentSteeringComponent { SteeringTargetValue = paths[i][0].Point, SteeringTarget = 1 };
            navigation.PathEndPosition = detour.End;
            navigation.HasPath = 1;
            navigation.LastUpdateTimestamp = Timestamp;
            isAvoiding[i] = true;
            isNavigating[i] = true;
        }
    }

    /// <summary>Returns false if the car has left, or doesn't block the straight line to the target.</summary>
    readonly bool FindBlockingCar(in Walker walker, Entity wanted, out CarHashEntityComponent blocking)
    {
        foreach (var key in GroundCells.Around(walker.Cell))
            foreach (ref readonly var car in Cars[key])
            {
                if (car.Entity != wanted)
                    continue;
                // Enlarged by the pedestrian's radius, so that he can be tested as a point.
                // HasIntersectionSlab reads the limits.
                var layout = new ObstacleLayout(
                    car.Middle.Flat(),
                    car.Rotation,
                    car.BoundsExtents + new Vector3(walker.Radius),
                    calcLimits: true);
                if (!LocalAvoidanceObstacleSystem.HasIntersectionSlab(walker.Position.Flat(), walker.Target.Flat(), layout))
                    continue;
                blocking = car;
                return true;
            }
        blocking = default;
        return false;
    }

    /// <summary>Returns the slope on which the car stands, in degrees.</summary>
    static float PitchOf(in CarHashEntityComponent car) =>
        float.RadiansToDegrees(MathF.Asin(Math.Clamp(MathF.Abs(Vector3.Transform(Vector3.UnitZ, car.Rotation).Y), 0, 1)));

    /// <summary>If the car stands on the target, chooses another point at the same node. Returns false if it finds none.</summary>
    readonly bool FreeTarget(in Walker walker, in CarHashEntityComponent car, ref DestinationComponent destination)
    {
        if (!Entities.TryRead(destination.DestinationNode, out NodeSettingsComponent node))
            return false;
        // Extents are half sizes, hence the doubling: 1 for the car and 0.3 for the radius give a
        // width of 2.6 before the rotation.
        var box = new Bounds(Vector3.Zero, (car.BoundsExtents + new Vector3(walker.Radius)) * 2)
            .Transformed(Matrix4x4.CreateFromQuaternion(car.Rotation));
        box.Center = car.Middle.Flat();
        if (!box.Contains(destination.Value))
            return true;
        var state = VantrelMathematicsExtension.GetRandomGen(Timestamp, walker.Entity.Index, walker.Position).State;
        for (var left = Settings.SearchNewTargetAttemptCount; left > 0; left--)
        {
            var target = DestinationNodeUtils.GetDestination(
                new XorShift { State = state },
                node,
                Entities.Read<LocalToWorld>(destination.DestinationNode));
            if (!box.Contains(target))
            {
                destination.Value = target;
                return true;
            }
            // Gives the next attempt another seed; the sum may wrap. With three attempts the seeds
            // are s, s + 4011 and s + 6685.
            state = unchecked(state + (uint)left * 1337);
        }
        return false;
    }

    readonly ObstacleLayout RectangleRound(in CarHashEntityComponent car, in Walker walker)
    {
        var center = car.Middle.Flat();
        var rotation = car.Rotation;
        var extents = car.BoundsExtents + new Vector3(walker.Radius);
        if (Settings.ObstacleAvoidanceMethod == ObstacleAvoidanceMethod.FindNeighbors)
        {
            LocalAvoidanceObstacleSystem.GetOverlappedBoundsNoAlloc(Cars, car, walker.Cell, Settings, out var isRow, out var row);
            if (isRow)
            {
                // The box of a row lies along the world axes, so the car's own rotation must not
                // be applied to it.
                center = row.Center.Flat();
                rotation = Quaternion.Identity;
                extents = row.Extents;
            }
        }
        // Detour reads only the corners of this layout, so the limits aren't computed.
        return new ObstacleLayout(center, rotation, extents, Settings.ObstacleAvoidanceOffset, calcLimits: false);
    }
}
