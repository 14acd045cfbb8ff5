using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Common;

/// <summary>Looks at a running town through its camera.</summary>
sealed class TownSight(SeamsTown town) : Sight
{
    /// <summary>
    /// People and cars that fill a smaller share of the picture's height aren't noticed. A usual camera shows people in this size at 60 m,
    /// and cars at 150 m.
    /// </summary>
    const float Noticed = 0.035f;

    /// <summary>The part of a car's size that shows whether its wheels turn. Farther cars have none that turn.</summary>
    const float WheelShare = 0.25f;

    const float AtDoor = 2.5f, InPlace = 2.5f; // metres
    const double SecondsBetweenPlaces = 5;

    /// <summary>
    /// Metres by which the mirrors of a car stand out on each side. They belong to its box, but the physics lets cars touch up to their
    /// bodies.
    /// </summary>
    const float Mirror = 0.2f;

    /// <summary>The layers of things that stand on the ground, but aren't ground themselves.</summary>
    static readonly int movable = Layers.Markers
        | Layers.Mask(Layers.Traffic, Layers.Trailer, Layers.Vaduv, Layers.People, Layers.Ragdolls, Layers.Crowd);

    static readonly Vector3 person = new(0.3f, 0.9f, 0.3f);

    readonly PlaceGrid doors = new(), parkingPlaces = new();
    readonly StopLines stopLines = new(town.Entities);
    readonly LaneLines laneLines = new(town.Entities);
    readonly Dictionary<Entity, PedestrianRagdoll> fallen = [];

    /// <summary>Solid things inside which the search for the ground has already been.</summary>
    readonly List<Collider> passed = [];
    double nextPlaces;

    EntityManager Entities => town.Entities;
    PhysicsWorld Physics => PhysicsWorld.Of(town.Host);

    public void Update()
    {
        Seconds = town.Seconds;
        if (Seconds >= nextPlaces)
            FindPlaces();
        All.Clear();
        fallen.Clear();
        foreach (var ragdoll in town.Host.FindAll<PedestrianRagdoll>())
            fallen[ragdoll.Entity] = ragdoll;
        foreach (var one in town.People)
            All.Add(SeePerson(one));
        foreach (var car in Entities.Query().All<TrafficTag, CarTag, LocalTransform>().All<BoundsComponent>().ToArray())
            All.Add(SeeCar(car));
        stopLines.EndMoment();
        laneLines.EndMoment();
    }

    /// <summary>Finds doors and parking places again, because roads may come and go while the town runs.</summary>
    void FindPlaces()
    {
        nextPlaces = Seconds + SecondsBetweenPlaces;
        doors.Clear();
        parkingPlaces.Clear();
        foreach (var node in Entities.Query().Present<NodeSettingsComponent, LocalToWorld>().ToArray())
            if (Entities.Read<NodeSettingsComponent>(node).NodeType is PedestrianNodeType.House or PedestrianNodeType.TriggerAndDestroy)
                doors.Add(Entities.Read<LocalToWorld>(node).Position);
        foreach (var node in Entities.Query().All<TrafficNodeSettingsComponent, LocalToWorld>().ToArray())
            if (Entities.Read<TrafficNodeSettingsComponent>(node).TrafficNodeType == TrafficNodeType.Parking)
                parkingPlaces.Add(Entities.Read<LocalToWorld>(node).Position);
    }

    Seen SeePerson(Entity one)
    {
        var at = Entities.Read<LocalTransform>(one);
        var lies = town.IsDown(one) || town.IsDead(one);
        var place = lies && fallen.TryGetValue(one, out var body) && body.HipsTransform is { } hips ? hips.Position : at.Position;
        return new Seen(one, place, at.Rotation, person)
        {
            Lies = lies,
            Rests = lies || Entities.Has<SeatSlotLinkedComponent>(one),
            WaitsAtStop = Entities.Has<WaitQueueLinkedComponent>(one),
            HasReasonToStand = Entities.Has<TalkComponent>(one) || Entities.Has<WaitQueueLinkedComponent>(one),
        };
    }

    Seen SeeCar(Entity car)
    {
        var at = Entities.Read<LocalTransform>(car);
        var box = Entities.Read<BoundsComponent>(car);
        var middle = at.Position + Vector3.Transform(box.Center with { Y = 0 }, at.Rotation);
        var vehicle = Entities.TryRead(car, out TrailerDataComponent part) ? part.Owner
            : Entities.TryRead(car, out TrafficWagonComponent wagon) ? wagon.OwnerEntity
            : car;
        var hasMirrors = vehicle == car && !Entities.Has<TrainTag>(car);
        var seen = new Seen(car, middle, at.Rotation, hasMirrors ? box.Extents - Vector3.UnitX * Mirror : box.Extents)
        {
            IsCar = true,
            IsBus = Entities.Has<TrafficPublicIdleSettingsComponent>(car),
            Rests = IsPlayers(vehicle) || parkingPlaces.HasOneNear(middle, InPlace),
            Vehicle = vehicle,
        };
        if (vehicle != car || !Entities.TryRead(car, out TrafficPathComponent course))
            return seen;
        return seen with
        {
            StopLine = stopLines.Before(car, middle, course.CurrentGlobalPathIndex),
            BesideLane = laneLines.Nearest(car, middle, course.CurrentGlobalPathIndex) is { } lane
                ? Vector3.Dot(middle - lane, seen.Right) : null,
        };
    }

    /// <summary>
    /// Whether the player drives the car, has left it, or tells it where to drive. It stands as long as he does nothing. A car that he has
    /// taken no longer belongs to the traffic, but its trailer does.
    /// </summary>
    bool IsPlayers(Entity car) =>
        !Entities.Has<TrafficTag>(car) || Entities.Has<PlayerTag>(car) || Entities.Has<TrafficPlayerControlTag>(car);

    public override bool Shows(in Seen one)
    {
        var world = VisibleWorld.Of(town.Host);
        if (world.IsCovered || world.MainCamera is not { } camera || !camera.Sees(new Bounds(one.Middle, one.Extents * 2)))
            return false;
        var eye = camera.Transform.Position;
        var distance = Vector3.Distance(eye, one.Middle);
        var share = one.Extents.Length() / (distance * MathF.Tan(Rotations.Radians(camera.FieldOfView) / 2));
        return share > Noticed && !Physics.Raycast(eye, one.Middle - eye, distance, out _, ~movable);
    }

    public override bool HasDoorAt(Vector3 place) =>
        doors.HasOneNear(place, AtDoor)
        || All.Exists(car => car.IsCar && Vector3.Distance(car.Place, place) < car.Extents.Z + AtDoor)
        || Entities.Query().Present<NodeSettingsComponent, LocalToWorld>().ToArray().Any(node =>
            Entities.Read<NodeSettingsComponent>(node).NodeType == PedestrianNodeType.TrafficPublicEntry
            && Vector3.Distance(Entities.Read<LocalToWorld>(node).Position, place) < AtDoor);

    /// <summary>The animations of people out of view are paused, so only their movement tells whether the legs would move.</summary>
    public override bool MovesLegs(in Seen one) =>
        Entities.IsEnabled<InViewOfCameraTag>(one.Who)
        && Entities.IsEnabled<HasSkinTag>(one.Who)
        && Entities.TryGetSingleton(out AnimatorDataProviderSystem.Singleton? clips)
            ? ShownAnimation.Of(Entities, clips!, one.Who).MovesLegs
            : ShownAnimation.MovementOf(Entities, one.Who) is MovementState.Walking or MovementState.Running;

    public override Quaternion? WheelOf(in Seen car)
    {
        if (!Shows(car with { Extents = car.Extents * WheelShare }))
            return null;
        if (Entities.TryRead(car.Who, out CarEntityAdapterRef hull)
            && hull.GetValue()?.Object.GetInChildren<MeshRenderer>().LastOrDefault(IsWheel) is { } shown)
            return shown.Transform.LocalRotation;
        return Entities.TryRead(car.Who, out DynamicBuffer<VehicleWheel>? wheels)
            && wheels is { Length: > 0 }
            && Entities.TryRead(wheels[wheels.Length - 1].WheelEntity, out LocalTransform wheel)
                ? wheel.Rotation : null;
    }

    static bool IsWheel(MeshRenderer part) => part.Mesh == CarWheel.Mesh || part.Mesh == CarWheel.LeftMesh;

    public override float? GroundAt(Vector3 place)
    {
        const float reach = 15, thickness = 0.05f; // metres
        float? nearest = null;
        var distance = reach;
        passed.Clear();
        for (var from = place + Vector3.UnitY * reach; from.Y > place.Y - distance; from.Y -= thickness)
        {
            if (!Physics.Raycast(from, -Vector3.UnitY, from.Y - place.Y + distance, out var hit, IsGround))
                break;
            from = hit.Point;
            // Inside a solid thing, such as a house or the ground itself, a ray hits it at once, at any height.
            if (hit.Distance == 0)
                passed.Add(hit.Collider);
            else if (MathF.Abs(hit.Point.Y - place.Y) < distance)
            {
                nearest = hit.Point.Y;
                distance = MathF.Abs(hit.Point.Y - place.Y);
            }
        }
        return nearest;
    }

    bool IsGround(Collider thing) => (1 << thing.Object.Layer & movable) == 0 && !passed.Contains(thing);
}
