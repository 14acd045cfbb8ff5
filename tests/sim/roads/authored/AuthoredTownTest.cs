/*
 * Runs a simulated town on hand-placed roads and judges it by the components of its entities. Each
 * test gives TestTownScene a Roads callback, calls Start and then steps the host in frames of 0.02
 * s, so 50 frames make one second. The traffic test samples the cars in each frame: LightOf gives
 * the colour of a lane's light, and IsPast the side of its line that a car is on. The talk test
 * moves the player and looks at who still talks.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Traffic and pedestrians in a town with hand-placed roads, instead of streets from the map.</summary>
public class AuthoredTownTest
{
    static EntityManager Entities => TestTownScene.Entities;

    [Theory]
    [InlineData(1, false), InlineData(2, false), InlineData(1, true)]
    public void Cars_and_pedestrians_keep_moving_and_none_passes_a_red_light(int seed, bool hasManyStreets)
    {
        var town = new TestTownScene
        {
            Roads = authored =>
            {
                if (hasManyStreets)
                    StreetGrid.Build(authored, LitCross.Cycles);
                else
                    _ = new LitCross(authored);
            },
        };
        town.Start(seed);
        var cars = Entities.Query().All<TrafficTag, SceneObjectRef>();
        var people = Entities.Query().All<PedestrianMovementSettings>();
        Assert.Equal(town.Cars, cars.Count);
        Assert.InRange(people.Count, town.People * 0.9f, town.People);

        var distances = new Dictionary<Entity, float>();
        var places = new Dictionary<Entity, Vector3>();
        var passed = new List<LightState>();
        var entered = new Dictionary<(Entity, Entity), LightState>(); // a car that stops past the line may drive on at red
        // A lit lane that a car has behind it at the start counts as passed already, because the
        // car may have been placed beyond the line without meeting its light.
        var passedBy = cars.ToArray().ToDictionary(car => car, car => Entities.Read<TrafficDestinationComponent>(car).PreviousNode);
        // 120 seconds cover three full cycles of LitCross.Cycles, which last 40 s each.
        for (var second = 0; second < 120; second++)
        {
            for (var frame = 0; frame < 50; frame++)
            {
                town.Host.Step(0.02f);
                foreach (var car in cars.ToArray())
                {
                    var destination = Entities.Read<TrafficDestinationComponent>(car);
                    // The nose is over the line and the middle is not yet. TryAdd keeps the colour
                    // of the first such frame, so a light that turns red while the car stands
                    // there does not replace it.
                    if (LightOf(destination.CurrentNode) is { } ahead
                        && !IsPast(car, destination.CurrentNode)
                        && IsPast(car, destination.CurrentNode, Entities.Read<BoundsComponent>(car).Extents.Z))
                        entered.TryAdd((car, destination.CurrentNode), ahead);
                    // A crossing counts once, in the first frame in which the middle is past the
                    // line of the lane behind. A lane without a light clears the memory, so the
                    // same lit lane can count again on a later round.
                    var lane = destination.PreviousNode;
                    if (LightOf(lane) is not { } light)
                        passedBy.Remove(car);
                    else if (passedBy.GetValueOrDefault(car) != lane && IsPast(car, lane))
                    {
                        passedBy[car] = lane;
                        passed.Add(entered.Remove((car, lane), out var atLine) ? atLine : light);
                    }
                }
            }
            foreach (var one in (Entity[])[.. cars.ToArray(), .. people.ToArray()])
            {
                var place = Entities.Read<LocalTransform>(one).Position;
                // Adds up straight lines between places one second apart. The first sample is
                // compared with itself and adds 0, so 120 samples hold 119 s of movement.
                distances[one] = distances.GetValueOrDefault(one) + Vector3.Distance(places.GetValueOrDefault(one, place), place);
                places[one] = place;
            }
        }

        Assert.Equal([], town.Host.LogLines.Errors);
        // Over 119 s these limits allow a mean speed of about 1.7 to 14.3 m/s for cars, and 0.4 to
        // 1.7 m/s for pedestrians below.
        Assert.All(cars.ToArray(), car => Assert.InRange(distances[car], 200, 1700));
        Assert.All(people.ToArray(), person => Assert.InRange(distances[person], 50, 200));
        // Without a single crossing the next check would succeed without having tested anything.
        Assert.NotEmpty(passed);
        Assert.DoesNotContain(LightState.Red, passed);
    }

    [Fact]
    public void Groups_stand_and_talk_where_the_author_placed_them()
    {
        Vector3 place = new(30, 0, 30), yard = new(-30, 0, 30);
        var town = new TestTownScene
        {
            Cars = 1,
            Roads = authored =>
            {
                _ = new LitCross(authored);
                var square = PedestrianNodeUtils.InstantiateTemplate(
                    authored.Scene,
                    PedestrianNodeUtils.NodeTemplate,
                    place,
                    authored.Transform);
                square.PedestrianNodeType = PedestrianNodeType.TalkArea;
                square.AddConnection(authored.GetInChildren<PedestrianNode>().First());
                PedestrianNodeUtils.InstantiateTemplate(
                    authored.Scene,
                    PedestrianNodeUtils.NodeTemplate,
                    yard,
                    authored.Transform).PedestrianNodeType = PedestrianNodeType.TalkArea;
            },
        };
        town.Start(seed: 1);
        for (var frame = 0; frame < 10 * 50; frame++)
            town.Host.Step(0.02f);
        // The key is true for the square at X 30 and false for the yard at X -30.
        var all = Entities.Query().All<TalkAreaComponent, TalkComponent, LocalTransform>().ToArray()
            .ToLookup(talker => Entities.Read<LocalTransform>(talker).Position.X > 0);
        // The yard has no exit, so its pedestrians talk without an end.
        Assert.NotEmpty(all[false]);
        Assert.All(all[false], talker => Assert.Equal(float.MaxValue, Entities.Read<TalkComponent>(talker).StopTalkingTime));
        Entity[] talkers = [.. all[true]];
        Assert.InRange(talkers.Length, 4, 16);
        Assert.All(talkers, talker => Assert.InRange(Vector3.Distance(Entities.Read<LocalTransform>(talker).Position, place), 0, 9));

        // One talker leaves. When the player goes far away and comes back, pedestrians must talk there again.
        Entities.Write<TalkComponent>(talkers[0]).StopTalkingTime = 0.1f;
        for (var frame = 0; frame < 50; frame++)
            town.Host.Step(0.02f);
        Assert.False(Entities.Has<TalkAreaComponent>(talkers[0]));
        foreach (var x in new[] { 2000, 0 })
        {
            town.Player.Position = new(x, 0, 0);
            for (var frame = 0; frame < 50; frame++)
                town.Host.Step(0.02f);
            // The query counts the talkers of both areas, so at 2000 m the yard must be empty too.
            Assert.Equal(x == 0, Entities.Query().All<TalkAreaComponent, TalkComponent>().Count > 0);
        }
    }

    /// <param name="front">Metres from the middle of the car to the part of it that has to be past the line.</param>
    static bool IsPast(Entity car, Entity lane, float front = 0)
    {
        // The sign of the distance along the line's forward direction decides. With the line at Z
        // 10 and a car at Z 8, both facing +Z, front 0 gives -2 and front 2.5 gives 0.5, so only
        // the nose is past. Exactly on the line is not past.
        var line = Entities.Read<LocalTransform>(lane);
        var place = Entities.Read<LocalTransform>(car);
        return Vector3.Dot(place.Position + place.Forward * front - line.Position, line.Forward) > 0;
    }

    /// <summary>
    /// Null if the entity is no traffic node or its LightEntity has no light handler. Callers take
    /// that as a lane without a light.
    /// </summary>
    static LightState? LightOf(Entity lane) =>
        Entities.TryRead(lane, out TrafficNodeComponent node) && Entities.TryRead(node.LightEntity, out LightHandlerComponent light)
            ? light.State
            : null;
}
