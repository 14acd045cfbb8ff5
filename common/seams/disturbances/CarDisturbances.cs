/*
 * Supplies the actions that disturb cars while a town runs. Each entry of All joins an action with
 * a condition that selects the cars for it, and the actions rely on that condition having just
 * been tested. Some actions end later: they pass a second step to town.After, which must cope with
 * what has happened to the town in between.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Common;

/// <summary>Things that can be done to cars.</summary>
static class CarDisturbances
{
    const float LongestStop = 20; // seconds

    /// <summary>
    /// A share is a weight, not a percentage: "pushed" with 20 is drawn twice as often as
    /// "stopped", which has the default of 10. If no car meets the condition of the drawn action,
    /// another action is drawn.
    /// </summary>
    public static readonly Disturbance[] All =
    [
        new ToCar("pushed", Push, CanBePushed, share: 20),
        new ToCar("removed-car", Remove, IsPooled, share: 5),
        new ToCar("removed-standing", Remove, static (town, car) => IsPooled(town, car) && IsIdle(town, car), share: 5),
        new ToCar("removed-of-line", Remove, static (town, car) => IsPooled(town, car) && IsOfLine(town, car), share: 3),
        new ToCar("stopped", Stop),
        new ToCar("selected-car", static (town, car) => town.Orders.Select(car), IsFree),
        new ToCar("sent-car", static (town, car) => town.Orders.SendCar(car), IsFree),
        new ToCar(
            "sent-standing",
            static (town, car) => town.Orders.SendCar(car),
            static (town, car) => IsFree(town, car) && IsIdle(town, car)),
        new ToCar("called-back-car", static (town, car) => town.Orders.CallBack(car), IsSent),
        new ToCar("hull-taken", RemoveHull, static (town, car) => IsFree(town, car) && HullOf(town, car) is not null, share: 2),
        new ToTown("truck", ThrowTruck, static town => !town.IsTruckAway && Truck(town) is not null && town.Cars.Length > 0),
    ];

    /// <summary>Whether the traffic may remove this car. It never removes the player's own.</summary>
    static bool IsPooled(SeamsTown town, Entity car) => town.Entities.Has<PooledEventTag>(car) && !town.Entities.Has<PlayerTag>(car);
    static bool IsIdle(SeamsTown town, Entity car) => town.Entities.Read<TrafficStateComponent>(car).IsIdle;
    /// <summary>
    /// Cars of a line are public transport and trains. IsFree leaves them out, so they are never
    /// selected, sent or called back from here.
    /// </summary>
    static bool IsOfLine(SeamsTown town, Entity car) => town.Entities.Has<TrafficPublicTag>(car) || town.Entities.Has<TrainTag>(car);
    static bool IsFree(SeamsTown town, Entity car) => !IsOfLine(town, car) && !town.Entities.Has<PlayerTag>(car);
    static bool IsSent(SeamsTown town, Entity car) => IsFree(town, car) && town.Entities.Has<PathAgentComponent>(car);

    static void Remove(SeamsTown town, Entity car) => PoolEntityUtils.DestroyEntity(town.Entities, car);

    /// <summary>
    /// Null if the car has no reference to a hull, or if the reference is empty.
    /// </summary>
    static CarEntityAdapter? HullOf(SeamsTown town, Entity car) =>
        town.Entities.TryRead(car, out CarEntityAdapterRef hull) ? hull.GetValue() : null;

    /// <summary>
    /// The upper bound of Next is exclusive: this gives whole numbers from -15 to 15 sideways and
    /// from 0 to 5 upwards, never downwards.
    /// </summary>
    static Vector3 RandomPush(SeamsTown town) => new(town.Random.Next(-15, 16), town.Random.Next(0, 6), town.Random.Next(-15, 16));

    /// <summary>
    /// Must accept only cars that Push can handle: those with a simulated body that isn't
    /// kinematic, or else with a PhysicsVelocity. If the two methods differ, Push could write to a
    /// component that the car doesn't have.
    /// </summary>
    static bool CanBePushed(SeamsTown town, Entity car) =>
        town.Entities.Has<PhysicsVelocity>(car) || HullOf(town, car)?.rb is { IsSimulated: true, IsKinematic: false };

    static void Push(SeamsTown town, Entity car)
    {
        // The body of the hull comes first, and the velocity of the entity is changed only if
        // there is no such body.
        if (HullOf(town, car)?.rb is { IsSimulated: true, IsKinematic: false } body)
            body.Velocity += RandomPush(town);
        else
            town.Entities.Write<PhysicsVelocity>(car).Linear += RandomPush(town);
    }

    static void Stop(SeamsTown town, Entity car)
    {
        town.Entities.AddIdleState(car, TrafficIdleState.UserCreated);
        town.After(town.Random.NextSingle() * LongestStop, () =>
        {
            // The car may have been removed during the wait, by "removed-car" for example, so its
            // state is looked for again.
            if (town.Entities.Has<TrafficStateComponent>(car))
                town.Entities.RemoveIdleState(car, TrafficIdleState.UserCreated);
        });
    }

    /// <summary>
    /// The condition of "hull-taken" ensures that there is a hull. Only the scene object is
    /// returned to the pool here; the car's entity isn't removed with it.
    /// </summary>
    static void RemoveHull(SeamsTown town, Entity car) => ObjectPoolHelper.ReturnToPool(HullOf(town, car)!.Object);

    /// <summary>
    /// The truck is recognised by its mass alone, compared exactly. Its body must therefore keep
    /// the value of PlayerTruck.Mass, or the action "truck" is never possible.
    /// </summary>
    static Body? Truck(SeamsTown town) => town.Host.FindAll<Body>().FirstOrDefault(static body => body.Mass == PlayerTruck.Mass);

    /// <summary>Throws the player's truck into the traffic, and puts it back some seconds later.</summary>
    static void ThrowTruck(SeamsTown town)
    {
        const float secondsAmongCars = 10;
        var truck = Truck(town)!;
        // Place and rotation must be read before the truck is moved, because the delayed step uses
        // them to bring it back.
        var home = truck.Position;
        var direction = truck.Rotation;
        var offset = new Vector3(town.Random.Next(-6, 7), 0.3f, town.Random.Next(-6, 7));
        truck.Place(town.PlaceOf(town.Pick(town.Cars)) + offset, Rotations.Yaw(town.Random.Next(360)));
        truck.Velocity = new Vector3(town.Random.Next(-12, 13), 0, town.Random.Next(-12, 13));
        // Blocks a second throw until the truck is back. Otherwise that throw would store a place
        // in the traffic as the truck's home.
        town.IsTruckAway = true;
        town.After(secondsAmongCars, () =>
        {
            town.IsTruckAway = false;
            // The home may have been occupied in the meantime, so it is cleared before the truck
            // is placed there. The velocities are set to zero last, or the truck would carry on
            // with its motion from the traffic.
            town.ClearPlace(home);
            truck.Place(home, direction);
            truck.Velocity = truck.AngularVelocity = Vector3.Zero;
        });
    }
}
