using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The player's truck hits a pedestrian of a small town.</summary>
public sealed class KnockedDownTest : IDisposable
{
    const float Block = 150;
    const float AboveRoof = 3.8f; // metres above the ground

    readonly Host host = new() { Random = new SeededRandom(4), IsRepeatable = true };
    readonly HashSet<object> hits = [];
    SceneObject truck = null!;

    public KnockedDownTest()
    {
        truck = TruckInCity.Load(host);
        truck.Add<Touches>(t => t.Found = hits);
        host.StepUntil(() => host.Service<ITrafficRoads>()!.IsReady, 0.02f);
        host.Service<ITrafficRoads>()!
            .CreateRoads(() => new TrafficStreets([[new(-Block, 0, 0), new(Block, 0, 0)], [new(0, 0, -Block), new(0, 0, Block)]]));
        host.StepUntil(() => host.FindAll<DriveBootstrap>().Single().HasFirstCars, 0.02f);
    }

    public void Dispose() => host.Dispose();

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    [Theory]
    [InlineData(15)]
    [InlineData(50)]
    [InlineData(90)]
    public void A_pedestrian_who_is_hit_falls_gets_up_and_runs_away_with_all_witnesses(float speed)
    {
        var people = Entities.Query().All<StateComponent, HasSkinTag>().None<CustomMovementTag>();
        host.StepUntil(() => people.Count > 1); // worker threads create their skins
        var victim = people.ToArray()[0];
        var witness = people.ToArray()[1];
        var body = truck.Get<Body>()!;
        body.Place(new(60, 0, 20), Quaternion.Identity);
        // The pedestrian stands close ahead of the truck. With more time he would step aside.
        var ahead = 26 + speed / 10;
        Put(victim, new(60, 0, ahead));
        Put(witness, new(69, 0, ahead));

        Until(() => Fallen(victim) is not null, 4, Drive);
        var fallen = Fallen(victim)!;
        // Ragdolls are created with straight arms. They must take over the pose of the walking pedestrian, whose arms are bent.
        Assert.InRange(
            MathF.Abs(fallen.Object.GetInChildren<Body>().Single(limb => limb.Object.Name == "LeftForearm").Transform.LocalRotation.W),
            0, 0.995f);
        var trunk = fallen.Object.GetInChildren<Body>().Take(3).ToArray();
        host.Step(0.02f);
        // Limbs that appear inside the cab would be caught there, and the truck would drag the body along.
        Assert.All(trunk, part => Assert.True(part.WorldCenterOfMass.Z > body.Position.Z + TruckShape.Front - 0.3f));
        Until(() => Entities.Read<StateComponent>(witness).MovementState == MovementState.Running, 0.5f);

        Until(() => body.Position.Z - PlaceOf(victim).Z > 9, 15, () =>
        {
            Drive();
            // Limbs below the truck are pressed into the ground for a moment.
            Assert.All(trunk, part => Assert.InRange(part.WorldCenterOfMass.Y, -0.1f, 3));
        });
        Assert.InRange(body.Position.X, 59.8f, 60.2f);
        Until(() => Fallen(victim) is null, 8);
        Assert.Single(hits);
        Assert.Equal(MovementState.Running, Entities.Read<StateComponent>(victim).MovementState);
        var place = PlaceOf(victim);
        Until(() => Vector3.Distance(PlaceOf(victim), place) > 3, 3);
        Assert.Equal([], host.LogLines.Errors);

        void Drive() => body.Velocity = Vector3.UnitZ * (speed / 3.6f);
    }

    /// <summary>The truck used to carry the pedestrian along. He got up on its roof, and ran off above the street.</summary>
    [Fact]
    public void A_pedestrian_who_lands_on_the_truck_falls_to_the_street_and_gets_up_there()
    {
        var people = Entities.Query().All<StateComponent, HasSkinTag>().None<CustomMovementTag>();
        host.StepUntil(() => people.Count > 0);
        var victim = people.ToArray()[0];
        var body = truck.Get<Body>()!;
        body.Place(new(60, 0, 20), Quaternion.Identity);
        Put(victim, new(60, 0, 28));
        Until(() => Fallen(victim) is not null, 4, Drive);
        var limbs = Fallen(victim)!.Object.GetInChildren<Body>().ToArray();
        var toRoof = body.Position + new Vector3(0, AboveRoof, TruckShape.CabBox.Center.Z) - limbs[0].Position;
        foreach (var limb in limbs)
        {
            limb.Place(limb.Position + toRoof, limb.Rotation);
            limb.Velocity = body.Velocity;
        }
        host.StepFor(0.3f);
        Assert.InRange(limbs[0].Position.Y, TruckShape.CabBox.Max.Y, AboveRoof);

        Until(() => limbs[0].Position.Y < 0.5f, 3, Drive);
        Until(() => Fallen(victim) is null, 12);
        Assert.InRange(PlaceOf(victim).Y, -0.1f, 0.1f);

        void Drive() => body.Velocity = Vector3.UnitZ * 10;
    }

    static Vector3 PlaceOf(Entity person) => Entities.Read<LocalTransform>(person).Position;

    void Put(Entity person, Vector3 place) => Entities.Write<LocalTransform>(person) = LocalTransform.At(place, Quaternion.Identity);

    PedestrianRagdoll? Fallen(Entity person) => host.FindAll<PedestrianRagdollSpawner>().Single().GetRagdoll(person);

    void Until(Func<bool> condition, float limit, Action? eachFrame = null)
    {
        for (var end = host.Time.Now + limit; !condition(); host.Step(0.02f))
        {
            eachFrame?.Invoke();
            Assert.True(host.Time.Now < end, $"the condition was not met within {limit} s");
            host.Service<ICityTraffic>()!.MakeRoom(truck.Transform.Position, new(60, 4, 60), Quaternion.Identity);
        }
    }

    /// <summary>Records the objects for which the truck would have to pay.</summary>
    sealed class Touches : SceneComponent
    {
        public HashSet<object> Found = null!;

        protected override void CollisionBegan(Contact contact)
        {
            if (contact.Other.Object.Layer != Layers.Ground)
                Found.Add(contact.Other.Object.Get<CollisionGroup>()?.Key ?? contact.Other);
        }
    }
}
