using System.Numerics;
using Streethaul.Content;
using Streethaul.Entities;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>
/// Checks that cars and people are only spawned and removed where the player can't see them, and that cars beyond the visible distance have
/// no bodies.
/// </summary>
sealed class LifeNearTruck(CityReach reach)
{
    /// <summary>Cars and people within this distance of the truck count as visible, in metres.</summary>
    const float Near = 150;

    /// <summary>
    /// The value of <see cref="Sim.Culling.CullConfig.threshold"/> in a drive. It lets cars keep their bodies a little beyond the visible
    /// distance, because its square is added to that of the distance.
    /// </summary>
    const float VisibleThreshold = 45;

    /// <summary>Metres that a car and the truck can move apart in the fifth of a second before a distant car loses its body.</summary>
    const float Slack = 8;

    readonly float farthestBody = new Vector2(reach.Visible, VisibleThreshold).Length() + Slack;

    Dictionary<Entity, Vector3> before = [], now = [];
    bool hasUpdated;
    int changes;

    readonly List<string> appeared = [], disappeared = [], farBodies = [];

    /// <summary>Starts another drive. Cars and people of the last one don't count as having disappeared.</summary>
    public void Begin() => hasUpdated = false;

    public void Update(EntityManager entities, Vector3 truck, double seconds)
    {
        now.Clear();
        Read(entities.Query().All<TrafficTag, LocalTransform>().Off<PooledEventTag>());
        Read(entities.Query().All<PedestrianMovementSettings, LocalTransform>().Off<PooledEventTag>());
        if (hasUpdated)
        {
            Note(now, before, appeared);
            Note(before, now, disappeared);
        }
        (before, now) = (now, before);
        hasUpdated = true;
        FindFarBodies(entities, truck, seconds);

        void Read(Query living)
        {
            foreach (var chunk in living)
                foreach (var i in chunk)
                    now[chunk.Entities[i]] = chunk.Read<LocalTransform>()[i].Position;
        }

        void Note(Dictionary<Entity, Vector3> these, Dictionary<Entity, Vector3> others, List<string> cases)
        {
            foreach (var (who, place) in these)
            {
                if (others.ContainsKey(who))
                    continue;
                changes++;
                var metres = DistanceTo(truck, place);
                if (metres < Near)
                    cases.Add(
                        $"{(entities.Has<TrafficTag>(who) ? "a car" : "a person")} {metres:0} m away at {place:0} after {seconds:0.0} s");
            }
        }
    }

    void FindFarBodies(EntityManager entities, Vector3 truck, double seconds)
    {
        foreach (var chunk in entities.Query().All<TrafficTag, CarEntityAdapterRef>())
            foreach (var i in chunk)
            {
                if (chunk.Read<CarEntityAdapterRef>()[i].Value is not { IsDestroyed: false } hull
                    || hull.Get<Body>() is not { IsSimulated: true })
                    continue;
                var metres = DistanceTo(truck, hull.Transform.Position);
                if (metres > farthestBody)
                    farBodies.Add(
                        $"{hull.Object.Name}, {hull.CullState}, {metres:0} m away at {hull.Transform.Position:0} after {seconds:0.0} s");
            }
    }

    public void Show()
    {
        Figures.Tell("cars and people that were spawned or removed anywhere", changes, "");
        Figures.ShowCases($"cars and people that appeared within {Near} m of the truck", appeared);
        Figures.ShowCases($"cars and people that disappeared within {Near} m of the truck", disappeared);
        Figures.ShowCases("cars beyond the visible distance that had bodies", farBodies);
    }

    static float DistanceTo(Vector3 truck, Vector3 place) => Vector3.Distance(truck.OnGround(), place.OnGround());
}
