using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>Tells whether a vehicle could stand somewhere without touching another one. It looks only at those that are near.</summary>
readonly struct FreeGround(EntityManager entities)
{
    /// <summary>Cells on each side. The middles of two long vehicles that touch are farther apart than one cell is wide.</summary>
    const int Reach = 2;

    /// <summary>Metres between a bridge and the street below it.</summary>
    const float Storey = 3;

    readonly MultiMap<int, CarHashEntityComponent>? cars =
        entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found.CarHashMap : null;

    /// <param name="vehicle">The one that is to stand there. It and its trailer are in nobody's way.</param>
    public bool HasRoomFor(Entity vehicle, Vector3 place, Quaternion rotation, Vector3 extents)
    {
        if (cars is null)
            return false;
        ObstacleLayout ground = Footprint(place, rotation, extents);
        HashCell cell = HashMapHelper.GetHashPosition(place.Flat());
        for (int x = -Reach; x <= Reach; x++)
            for (int z = -Reach; z <= Reach; z++)
                foreach (ref readonly CarHashEntityComponent other in cars[HashMapHelper.GetHashMapPositionWithCell(
                    new HashCell(cell.X + x, 0, cell.Z + z))])
                    if (MathF.Abs(other.Position.Y - place.Y) < Storey
                        && ObstacleLayoutHelper.Intersects(
                            ground,
                            Footprint(other.Position, other.Rotation, other.BoundsExtents),
                            fullCalc: true)
                        && !IsPartOf(vehicle, other.Entity))
                        return false;
        return true;
    }

    static ObstacleLayout Footprint(Vector3 place, Quaternion rotation, Vector3 extents) =>
        new(place.Flat(), rotation, extents, calcLimits: true);

    bool IsPartOf(Entity vehicle, Entity other) =>
        other == vehicle || entities.TryRead(other, out TrailerDataComponent trailer) && trailer.Owner == vehicle;
}
