/*
 * Adds up the time that standing cars spend on crosswalks that have no light. Update looks for
 * crosswalks from time to time, and Find turns each pair of end nodes into a box of the same type
 * as a car's. This way, CarPose.Overlaps can test both.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Measures how long cars stand on crosswalks without lights.</summary>
sealed class CrosswalkWatch
{
    const float HalfWidth = 1.5f, Longest = 40; // metres

    /// <summary>Updates between two searches for crosswalks, since streets are loaded and removed.</summary>
    const int UpdatesPerSearch = 300;

    readonly List<CarPose> crosswalks = [];
    int updates;

    /// <summary>The time that cars have stood on crosswalks without lights, in seconds, summed over all cars.</summary>
    public double Unlit { get; private set; }

    /// <summary>
    /// Makes the next update search again. The time measured so far is kept.
    /// </summary>
    public void Forget() => updates = 0;

    public void Update(EntityManager entities, List<CarPose> cars, float seconds)
    {
        if (updates++ % UpdatesPerSearch == 0)
            Find(entities);
        foreach (var car in cars)
            if (entities.Read<SpeedComponent>(car.Car).Stands && crosswalks.Exists(crosswalk => Covers(car, crosswalk)))
                Unlit += seconds;
    }

    /// <summary>
    /// The cheap comparison of distances comes first and spares most pairs the test of four axes.
    /// </summary>
    static bool Covers(in CarPose car, in CarPose crosswalk) =>
        Vector3.DistanceSquared(crosswalk.Position, car.Position) < Longest * Longest && crosswalk.Overlaps(car);

    void Find(EntityManager entities)
    {
        crosswalks.Clear();
        // Holds ends whose partner hasn't been found yet, by crosswalk index. The second node with
        // an index takes the first one out and forms a crosswalk with it, unless they are 40 m or
        // more apart.
        var ends = new Dictionary<int, Vector3>();
        foreach (var node in entities.Query().All<NodeLightSettingsComponent, LocalToWorld>().ToArray())
        {
            var settings = entities.Read<NodeLightSettingsComponent>(node);
            if (!settings.HasCrosswalk || settings.CrosswalkIndex == -1 || settings.LightEntity != Entity.Null)
                continue;
            var place = entities.Read<LocalToWorld>(node).Position;
            if (!ends.Remove(settings.CrosswalkIndex, out var other))
                ends[settings.CrosswalkIndex] = place;
            else if (Vector3.Distance(place, other) < Longest)
                crosswalks.Add(Between(place, other));
        }
    }

    /// <summary>
    /// Extents are half sizes, so ends 8 m apart give a box with 4 in Z.
    /// </summary>
    static CarPose Between(Vector3 a, Vector3 b) => new(
        Entity.Null,
        (a + b) / 2,
        Vector3.Normalize((b - a) with { Y = 0 }),
        new Vector3(HalfWidth, 1, Vector3.Distance(a, b) / 2),
        -1);
}
