using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// The vehicles that have waited for people for long, the player's among them. Whoever comes to a kerb lets them pass. Otherwise a row of
/// people that never ends would keep them standing for good.
/// </summary>
readonly struct VehiclesKeptWaiting(
    EntityManager entities,
    MultiMap<int, CarHashEntityComponent> vehicles,
    CrosswalkConfig config)
{
    /// <summary>Metres before a crosswalk within which the first vehicle waits for people.</summary>
    const float BeforeCrosswalk = 8;

    /// <summary>Metres from the middle of the longest vehicle to its front.</summary>
    const float LongestHalf = 7;
    const float PersonWidth = 0.5f; // metres

    /// <summary>Whether one of them waits right before the line between two places.</summary>
    public bool HasAnyBefore(Vector3 from, Vector3 to)
    {
        var reach = new Vector3(BeforeCrosswalk + LongestHalf);
        foreach (var key in GroundCells.Between(Vector3.Min(from, to) - reach, Vector3.Max(from, to) + reach))
            foreach (ref readonly var vehicle in vehicles[key])
                if (HasToPass(vehicle.Entity) && CarsInTheWay.IsOnSameGround(vehicle.Middle, from) && IsBefore(vehicle, from, to))
                    return true;
        return false;
    }

    bool HasToPass(Entity vehicle) =>
        entities.TryRead(vehicle, out TrafficNpcObstacleComponent people)
        && people.Waited > config.PatienceOfDrivers
        && ReasonToStand.Of(entities, vehicle).Kind is ReasonKind.Person or ReasonKind.None;

    static bool IsBefore(in CarHashEntityComponent vehicle, Vector3 from, Vector3 to)
    {
        var body = CarBox.Of(vehicle);
        var half = new Vector3(0, 0, BeforeCrosswalk / 2);
        var middle = body.Center + Vector3.Transform(half, vehicle.Rotation).Flat();
        return new CarBox(middle, body.HalfSize + half.To2DSpace(), vehicle.Rotation)
            .IsSegmentIntersectingExpandedOBB(from, to, PersonWidth);
    }
}
