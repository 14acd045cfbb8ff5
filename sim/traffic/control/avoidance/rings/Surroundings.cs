using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>What a car that is to get out of a ring needs to know: the streets, and all vehicles on them.</summary>
/// <param name="Guests">Vehicles that don't belong to the traffic, such as the player's truck.</param>
/// <param name="Found">The list that <see cref="Find"/> returns. PERF: each search uses it again.</param>
readonly record struct Surroundings(
    EntityManager Entities,
    PathGraphSystem.Singleton Graph,
    CarHashMap Cars,
    RightsToGo Rights,
    Query Guests,
    PhysicsWorld? Physics,
    List<(Entity Vehicle, BodyOnGround Body)> Found)
{
    /// <summary>Metres per second from which a vehicle will soon be gone. One that has only just set off may stop again.</summary>
    const float Moves = 0.5f;

    /// <summary>Finds a vehicle on a path, whether it drives or stands there.</summary>
    internal bool TryFind(Entity vehicle, out CarHashData data) => Cars.TryGetValue(vehicle, out data) && Graph.Exist(data.PathIndex);

    /// <summary>Finds a vehicle only if it has a driver and isn't parked.</summary>
    internal bool TryFindDriven(Entity vehicle, out CarHashData data) =>
        TryFind(vehicle, out data) && !data.HasState(State.ParkingCar) && Entities.IsEnabled<HasDriverTag>(vehicle);

    /// <summary>Finds the vehicles that stand within some metres, and guests even if they drive.</summary>
    internal List<(Entity Vehicle, BodyOnGround Body)> FindStanding(Vector3 place, float metres) => Find(place, metres, fastest: Moves);

    /// <summary>
    /// Finds the bodies of vehicles within some metres. A trailer is a body of its own, but is listed with the vehicle that tows it.
    /// The result is valid until the next search.
    /// </summary>
    internal List<(Entity Vehicle, BodyOnGround Body)> Find(Vector3 place, float metres, float fastest = float.MaxValue)
    {
        Found.Clear();
        foreach (var chunk in Guests)
            foreach (ref readonly var guest in chunk.Read<TrafficGuestComponent>())
                if (Vector3.Distance(guest.Seen.Position, place) < metres)
                    Found.Add((guest.Seen.MainEntity, BodyOnGround.Of(guest.Seen)));
        if (!Entities.TryGetSingleton(out CarHashMapSystem.Singleton cars) || cars.CarHashMap is null)
            return Found;
        var reach = new Vector3(metres, 0, metres);
        foreach (var key in GroundCells.Between(place.Flat() - reach, place.Flat() + reach))
            foreach (ref readonly var car in cars.CarHashMap[key])
                if (car.Velocity.Length() < fastest && MathF.Abs(car.Position.Y - place.Y) < FreeGround.HeightDifference)
                    Found.Add((VehicleOf(car.Entity), BodyOf(car)));
        return Found;
    }

    /// <summary>
    /// Finds the vehicle that the car would touch if it made room by some metres. One that backs out of its parking place makes room
    /// forwards: it doesn't matter then who stands behind it.
    /// </summary>
    internal Entity FindInTheWay(Entity car, bool forwards, float metres)
    {
        var rear = forwards ? car : TrailerOwnerComponent.TrailerOf(Entities, car) ?? car;
        var transform = Entities.Read<LocalTransform>(rear);
        var line = SteeredLine.Straight(BodyOnGround.Of(transform, Entities.Read<BoundsComponent>(rear)), backwards: !forwards);
        return new FreeGround(Entities).FindAhead(car, line, transform.Position.Y, metres);
    }

    /// <summary>Whether the car has room to back up by its own width.</summary>
    internal bool CheckBackwardAvailability(in CarHashData car) =>
        FindInTheWay(car.Entity, forwards: false, car.Bounds.Size.X) == Entity.Null;

    /// <summary>Whether a car that backs up through these places would push against a lamp, a tree or a house in vain.</summary>
    internal bool HasObjectOn(ReadOnlySpan<BodyOnGround> places, float height)
    {
        const float tolerance = 0.1f; // metres on either side
        const int every = 3; // PERF: each place overlaps the next ones
        if (Physics is null)
            return false;
        for (var i = places.Length - 1; i >= 0; i -= every)
        {
            var place = places[i];
            var extents = place.Extents - new Vector3(tolerance, 0, 0);
            if (ObjectsOnGround.IsAnythingOn(Physics, place.Position with { Y = height }, Rotations.Look(place.Forward), extents))
                return true;
        }
        return false;
    }

    /// <summary>For a part of a long vehicle, or a trailer, returns the vehicle: only that knows for which car it waits.</summary>
    internal Entity VehicleOf(Entity part) => Cars.TryGetValue(part, out var known) ? known.MainEntity
        : TrailerDataComponent.VehicleOf(Entities, part); // trailers that others ignore aren't in the map

    static BodyOnGround BodyOf(in CarHashEntityComponent car) =>
        new(car.Middle.Flat(), Vector3.Transform(Vector3.UnitZ, car.Rotation).Flat(), car.BoundsExtents, Vector3.Zero);
}
