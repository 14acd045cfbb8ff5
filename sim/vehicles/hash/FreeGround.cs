using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>Tells whether a vehicle could stand at a position without touching another one. It checks nearby vehicles only.</summary>
readonly struct FreeGround(EntityManager entities)
{
    /// <summary>How many cells are searched on each side. The centres of two long vehicles that touch can be over one cell apart.</summary>
    const int Reach = 2;

    /// <summary>Vehicles whose heights differ by this many metres don't touch: one is on a bridge, the other below it.</summary>
    internal const float HeightDifference = 3;

    readonly MultiMap<int, CarHashEntityComponent>? cars =
        entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found.CarHashMap : null;

    /// <param name="vehicle">The vehicle to place. It and its own trailer don't count as obstacles.</param>
    public bool HasRoomFor(Entity vehicle, Vector3 position, Quaternion rotation, Vector3 extents) =>
        cars is not null && FindTouched(vehicle, position, rotation, extents) == Entity.Null;

    /// <summary>Finds another vehicle that this one would touch at a position. Null if there is none.</summary>
    public Entity FindTouched(Entity vehicle, Vector3 position, Quaternion rotation, Vector3 extents)
    {
        var toMiddle = entities.TryRead(vehicle, out BoundsComponent bounds) ? bounds.Center.Flat() : Vector3.Zero;
        return FindVehicleOn(vehicle, position + Vector3.Transform(toMiddle, rotation), rotation, extents);
    }

    /// <summary>Finds another vehicle on this ground. Null if there is none.</summary>
    public Entity FindVehicleOn(Entity vehicle, Vector3 position, Quaternion rotation, Vector3 extents)
    {
        if (cars is null)
            return Entity.Null;
        var ground = Footprint(position, rotation, extents);
        foreach (var key in GroundCells.Around(HashMapHelper.GetHashPosition(position), Reach))
            foreach (ref readonly var other in cars[key])
                if (MathF.Abs(other.Position.Y - position.Y) < HeightDifference
                    && ObstacleLayoutHelper.Intersects(
                        ground,
                        Footprint(other.Middle, other.Rotation, other.BoundsExtents),
                        fullCalc: true)
                    && !IsPartOf(entities, vehicle, other.Entity))
                    return other.Entity;
        return Entity.Null;
    }

    /// <summary>Finds another vehicle on the ground that this one covers if it drives on. Null if there is none.</summary>
    /// <param name="metres">How far it drives.</param>
    public Entity FindAhead(Entity vehicle, SteeredLine line, float height, float metres)
    {
        line.DriveFor(metres);
        var place = line.Place;
        var middle = place.Position + line.Direction * (place.Extents.Z - metres / 2);
        return FindVehicleOn(vehicle, middle with { Y = height }, Rotations.Look(place.Forward), place.Extents with { Z = metres / 2 });
    }

    static ObstacleLayout Footprint(Vector3 position, Quaternion rotation, Vector3 extents) =>
        new(position.Flat(), rotation, extents, calcLimits: true);

    /// <summary>Whether the other one is the vehicle itself or its trailer.</summary>
    internal static bool IsPartOf(EntityManager entities, Entity vehicle, Entity other) =>
        other == vehicle || entities.TryRead(other, out TrailerDataComponent trailer) && trailer.Owner == vehicle;
}
