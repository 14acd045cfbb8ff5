using System.Numerics;
using Streethaul.Content;
using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Finds cars that suddenly appear or disappear, instead of growing in the distance and shrinking into it.</summary>
sealed class CarsInSight
{
    /// <summary>If a car is larger than this when it appears or disappears, the player notices. Sizes run from 0 to 1.</summary>
    const float Noticed = 0.35f;

    readonly record struct Seen(float Size, Vector3 Place);

    Dictionary<Entity, Seen> before = [], now = [];
    bool hasUpdated;

    public List<string> Appeared { get; } = [];
    public List<string> Disappeared { get; } = [];

    /// <summary>Starts another drive. Cars of the last one don't count as having disappeared.</summary>
    public void Begin() => hasUpdated = false;

    public void Update(EntityManager entities, Vector3 truck, double seconds)
    {
        now.Clear();
        foreach (var chunk in entities.Query().All<TrafficTag, CarEntityAdapterRef>())
            foreach (var i in chunk)
                if (chunk.Read<CarEntityAdapterRef>()[i].Value is { IsDestroyed: false } hull && SizeOf(hull) is > 0 and var size)
                    now[chunk.Entities[i]] = new(size, hull.Transform.Position);
        if (hasUpdated)
        {
            foreach (var (car, seen) in now)
                if (seen.Size > Noticed && !before.ContainsKey(car))
                    Appeared.Add(Describe(seen));
            foreach (var (car, seen) in before)
                if (seen.Size > Noticed && !now.ContainsKey(car))
                    Disappeared.Add(Describe(seen));
        }
        (before, now) = (now, before);
        hasUpdated = true;

        string Describe(Seen car) => $"{Vector3.Distance(car.Place, truck):0} m away at {car.Place:0} after {seconds:0.0} s";
    }

    static float SizeOf(CarEntityAdapter hull) =>
        hull.Get<GrowsIntoSight>() is { model: { Object.IsActiveInHierarchy: true } model } ? model.LocalScale.X : 0;
}
