using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Others wait for a car that has no driver: one that the player has left in the street, or a parked one that was pushed there. It gets a
/// driver and drives off, or it would block the street for good. A car that the player may still want stays longer.
/// </summary>
sealed class GiveDriver(EntityWorld world, double after) : Remedy(world, after)
{
    /// <summary>Seconds for which others wait if the player may still see the car.</summary>
    const double AfterInSight = 60;

    /// <summary>Seconds for which others wait even if the player walks round the car.</summary>
    const double AfterAll = 90;

    /// <summary>Metres from the player within which the car is beside him.</summary>
    const float Beside = 8;

    /// <summary>Metres from the player within which he may see the car.</summary>
    const float InSight = 40;

    readonly record struct RemovedCar(Entity Entity, int Model, LocalTransform Pose, int Health);

    readonly HashSet<Entity> found = [];

    /// <summary>
    /// Cars that are being removed. The cars that replace them are spawned afterwards, so that two cars never stand in one place.
    /// </summary>
    readonly List<RemovedCar> removed = [];
    readonly Query drivers = world.Entities.Query()
        .All<TrafficTag, HasDriverTag, TrafficObstacleComponent>()
        .All<SpeedComponent, LocalTransform, BoundsComponent>();
    readonly Query players = world.Entities.Query().All<PlayerTag, LocalTransform>();
    readonly Query playersCars = world.Entities.Query().All<PlayerTag, CarTag>();

    /// <summary>The car in which the player sits, or sat last. It is the only one that he may want to find again.</summary>
    Entity lastOfPlayer;

    /// <summary>
    /// This has to last a while, because a waiting car doesn't report the other one while it tries to drive round it, and backs up again
    /// because of oncoming cars, or while another car stands between the two.
    /// </summary>
    protected override double LongestPause => 45;

    protected override void Find(double now)
    {
        if (!playersCars.IsEmpty)
            lastOfPlayer = playersCars.ToArray()[0];
        FindBlockingCars();
        foreach (var car in found)
            Note(car, now, PlayersDistance(car));
        found.Clear();
    }

    /// <summary>The time begins anew as long as the player is beside the car or comes back to it.</summary>
    protected override bool IsBetter(in Trouble before, in Trouble now) =>
        now.Metres < Beside || now.Metres < before.Metres - Progress;

    internal override bool HasLasted(in Trouble trouble, double now) =>
        now - trouble.Since > (trouble.Metres < InSight ? AfterInSight : After) || now - trouble.Begun > AfterAll;

    void FindBlockingCars()
    {
        foreach (var chunk in drivers)
        {
            var speeds = chunk.Read<SpeedComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var bounds = chunk.Read<BoundsComponent>();
            var reasons = new ReasonsToStand(chunk);
            foreach (var i in chunk)
                if (speeds[i].Stands && reasons[i].Who is var ahead && ahead != Entity.Null)
                    AddRow(ahead, transforms[i].Rotation, PassingLineFinder.GapToReturn(bounds[i].Extents));
        }
    }

    /// <summary>
    /// Adds the car ahead of a waiting one if it has no driver, and then all such cars that stand close one after the other. Nobody can
    /// drive round the first, not even if it is the player's own, as long as there is no gap after it.
    /// </summary>
    /// <param name="ahead">A car, or the trailer of one.</param>
    /// <param name="rotation">That of the waiting car.</param>
    /// <param name="gap">Metres between two vehicles that the waiting car needs to return to its lane.</param>
    void AddRow(Entity ahead, Quaternion rotation, float gap)
    {
        const int longest = 8;
        for (var i = 0; i < longest; i++)
        {
            var car = TrailerDataComponent.VehicleOf(Entities, ahead);
            if (IsDriverless(car))
                found.Add(car);
            else if (!Entities.Has<PlayerTag>(car) || !Entities.Has<CarTag>(car))
                return;
            ahead = FindCloseAhead(car, rotation, gap);
        }
    }

    Entity FindCloseAhead(Entity car, Quaternion rotation, float gap)
    {
        var extents = Entities.Read<BoundsComponent>(car).Extents;
        var middle = Entities.Read<LocalTransform>(car).Position + Vector3.Transform(Vector3.UnitZ, rotation) * (extents.Z + gap / 2);
        return new FreeGround(Entities).FindVehicleOn(car, middle, rotation, extents with { Z = gap / 2 });
    }

    bool IsDriverless(Entity car) =>
        Entities.Has<HasDriverTag>(car)
        && !Entities.IsEnabled<HasDriverTag>(car)
        && !Entities.Has<PlayerTag>(car)
        && !IsRemovedSoon(car);

    /// <summary>Wrecks are removed after their explosion.</summary>
    bool IsRemovedSoon(Entity car) =>
        !Entities.Has<PooledEventTag>(car)
        || Entities.IsEnabled<PooledEventTag>(car)
        || Entities.TryRead(car, out HealthComponent health) && health.Value <= 0;

    /// <summary>A car that the player took from its parking place isn't parked any more, though its state still says so.</summary>
    bool IsParked(Entity car) =>
        Entities.Has<TrafficTag>(car)
        && Entities.TryRead(car, out TrafficStateComponent state)
        && state.HasIdleState(TrafficIdleState.Parking);

    /// <summary>
    /// It doesn't matter where the player is if the car isn't his: a parked one of the traffic, or one that he has left for another.
    /// </summary>
    float PlayersDistance(Entity car)
    {
        if (IsParked(car) || lastOfPlayer != Entity.Null && car != lastOfPlayer)
            return float.PositiveInfinity;
        var position = Entities.Read<LocalTransform>(car).Position;
        var least = float.PositiveInfinity;
        foreach (var chunk in players)
            foreach (var i in chunk)
                least = MathF.Min(least, Vector3.Distance(chunk.Read<LocalTransform>()[i].Position, position));
        return least;
    }

    protected override bool Help(Entity car, in Trouble trouble)
    {
        if (IsParked(car))
            TrafficNodeCapacityUtils.DriveAway(Entities, World.GetOrCreate<BeginSimulation>().Commands, car);
        else
            Remove(car);
        return true;
    }

    /// <summary>
    /// Removes a car that the player has driven, so that another one replaces it. It knows no lane, and has other parts than cars of the
    /// traffic.
    /// </summary>
    void Remove(Entity car)
    {
        Entities.TryRead(car, out HealthComponent health);
        var model = Entities.Read<CarModelComponent>(car).Value;
        removed.Add(new RemovedCar(car, model, Entities.Read<LocalTransform>(car), health.Value));
        PoolEntityUtils.DestroyEntity(Entities, car);
    }

    internal override void Continue()
    {
        for (var i = removed.Count - 1; i >= 0; i--)
            if (!Entities.Exists(removed[i].Entity))
            {
                SpawnDrivenCar(removed[i]);
                removed.RemoveAt(i);
            }
    }

    void SpawnDrivenCar(in RemovedCar car) => World.GetOrCreate<TrafficSpawnerSystem>().Spawn(
        car.Model,
        car.Pose.Position,
        car.Pose.Rotation,
        Vector3.Zero,
        car.Health,
        hasDriver: true,
        hasStoppingEngine: false);
}
