namespace Streethaul.Sim.Traffic;

/// <summary>On every body of a trailer or a long vehicle.</summary>
public struct TrailerDataComponent
{
    /// <summary>The towing car, or the long vehicle.</summary>
    public Entity Owner;

    /// <summary>The body or car that this body follows.</summary>
    public Entity NextEntity;

    /// <summary>Returns the vehicle to which a trailer or another part belongs. Any other car is its own vehicle.</summary>
    internal static Entity VehicleOf(EntityManager entities, Entity part) =>
        entities.TryRead(part, out TrailerDataComponent trailer) ? trailer.Owner : part;
}

/// <summary>On the towing car. A long vehicle is registered as its own trailer.</summary>
public struct TrailerOwnerComponent
{
    public Entity TrailerEntity;

    /// <summary>Null for a car without a trailer, and for a long vehicle.</summary>
    internal static Entity? TrailerOf(EntityManager entities, Entity car) =>
        entities.TryRead(car, out TrailerOwnerComponent owner) && owner.TrailerEntity != car && entities.Exists(owner.TrailerEntity)
            ? owner.TrailerEntity
            : null;
}

/// <summary>On trailers, on wagons, and on the invisible bodies that a long vehicle or trailer also consists of.</summary>
public struct TrailerEntityTag;

/// <summary>On wagons, trailers and the additional bodies of long vehicles, because they follow another vehicle.</summary>
public struct TrafficCustomLocomotion;

/// <summary>On wagons, trailers and the additional bodies of long vehicles, because they slow down with another vehicle.</summary>
public struct TrafficCustomApproachTag;

/// <summary>On bodies that other cars ignore.</summary>
public struct TrafficObstacleIgnoreTag;

/// <summary>One body of a trailer, or an additional one of a long vehicle.</summary>
public struct TrafficTrailerElement
{
    public Entity Entity;
}

/// <summary>On a vehicle that consists of several bodies, such as a long bus.</summary>
public struct LongVehicleTag;

/// <summary>On the additional bodies of a trailer or long vehicle, since they aren't vehicles of their own.</summary>
public struct TrailerSubEntity;

/// <summary>Enabled on a new car until its trailer has been placed behind it.</summary>
public struct TrailerInitTag;

/// <summary>Enabled on a long vehicle until it is known on which lane each of its bodies is.</summary>
public struct LongVehicleInitTag;

/// <summary>Enabled while parts of the trailer are still on the lane that the car has left.</summary>
public struct TrailerLaneChangePendingTag;
