using System.Numerics;
using Streethaul.Content;
using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Counts cars that come or go at once, instead of growing out of the distance and shrinking into it.</summary>
sealed class CarsInSight
{
    /// <summary>A car's size, from 0 to 1, at which its coming would be noticed.</summary>
    const float Noticed = 0.35f;

    readonly record struct Seen(float Size, Vector3 Place);

    Dictionary<Entity, Seen> before = [], now = [];
    bool hasLooked;

    public List<string> Came { get; } = [];
    public List<string> Went { get; } = [];

    /// <summary>Another drive begins: who was there before isn't missed.</summary>
    public void Begin() => hasLooked = false;

    public void Look(EntityManager entities, Vector3 truck, double seconds)
    {
        now.Clear();
        foreach (var chunk in entities.Query().All<TrafficTag, CarEntityAdapterRef>())
            foreach (int i in chunk)
                if (chunk.Read<CarEntityAdapterRef>()[i].Value is { IsDestroyed: false } hull && SizeOf(hull) is > 0 and var size)
                    now[chunk.Entities[i]] = new(size, hull.Transform.Position);
        if (hasLooked)
        {
            foreach (var (car, seen) in now)
                if (seen.Size > Noticed && !before.ContainsKey(car))
                    Came.Add(Told(seen));
            foreach (var (car, seen) in before)
                if (seen.Size > Noticed && !now.ContainsKey(car))
                    Went.Add(Told(seen));
        }
        (before, now) = (now, before);
        hasLooked = true;

        string Told(Seen car) => $"{Vector3.Distance(car.Place, truck):0} m away at {car.Place:0} after {seconds:0.0} s";
    }

    static float SizeOf(CarEntityAdapter hull) =>
        hull.Get<GrowsIntoSight>() is { model: { Object.IsActiveInHierarchy: true } model } ? model.LocalScale.X : 0;
}
