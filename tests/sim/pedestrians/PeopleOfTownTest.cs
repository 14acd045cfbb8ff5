/*
 * Runs a whole town for up to five minutes of game time and checks how its pedestrians walk, wait
 * at traffic lights, stand in groups and, if they have bodies, behave in the physics. Settings are
 * changed before the town starts, because the pedestrians spawn during the start. After that the
 * tests step the host in frames of 0.02 seconds, so 50 frames make a second, and read the state
 * from entity components. The small helpers at the end give a person's place, action and traffic
 * light.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Xunit;
using EntityType = Streethaul.Sim.Pedestrians.EntityType;

namespace Streethaul.Tests.Sim;

/// <summary>Four blocks with pavements and traffic lights, and no cars.</summary>
public class PeopleOfTownTest
{
    readonly PeopleTown town = new();

    static EntityManager Entities => PeopleTown.Entities;

    [Fact]
    public void Pedestrians_fill_the_pavements_and_keep_walking()
    {
        town.Start();
        var people = Entities.Query().All<PedestrianMovementSettings>();
        Assert.InRange(people.Count, PeopleTown.People * 0.9f, PeopleTown.People);
        // Only those present at the start are followed. They must therefore all still exist at the
        // end, since their places are read every second.
        var walked = people.ToArray().ToDictionary(static person => person, static _ => 0f);
        var crossedAt = new List<LightState>();
        for (var second = 1; second <= 300; second++)
        {
            // Adding up the distance of each second measures the path. The distance between start
            // and end would be far too small for somebody who walks around a block.
            var places = walked.Keys.ToDictionary(static person => person, PlaceOf);
            for (var frame = 0; frame < 50; frame++)
            {
                // The list is made before the step. Whoever is on it and crosses after the step
                // has set out in exactly this frame, so his light is read at the moment that
                // counts.
                var waiting = Waiting(people);
                town.Host.Step(0.02f);
                crossedAt.AddRange(waiting.Where(static person => StateOf(person) == ActionState.CrossingTheRoad).Select(LightOf));
            }
            foreach (var (person, place) in places)
                walked[person] += Vector3.Distance(PlaceOf(person), place);
            if (second % 60 != 0)
                continue;
            // Per minute this is a mean speed of about 0.3 to 1.6 metres per second. The lower
            // limit leaves room for waiting at lights, and the sums start again at 0 for the next
            // minute.
            Assert.All(walked.Values, static metres => Assert.InRange(metres, 20, 95));
            foreach (var person in places.Keys)
                walked[person] = 0;
        }
        // Assert.All passes on an empty list, so at least one crossing is required first.
        Assert.NotEmpty(crossedAt);
        Assert.All(crossedAt, light => Assert.Equal(LightState.Green, light));
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    /// <summary>Only pedestrians near the player have bodies in the physics.</summary>
    [Fact]
    public void Pedestrians_with_bodies_walk_upright_and_can_be_hit()
    {
        // Bodies, entity type and collision type belong together and must be set before the start.
        town.HasBodies = true;
        town.VisibleDistance = 60;
        town.Settings.pedestrianEntityType = EntityType.Physics;
        town.Settings.pedestrianCollisionType = CollisionType.Physics;
        town.Start();
        town.Host.ActiveScene!.Create("Ground").Add<BoxCollider>(c =>
        {
            c.Size = new(400, 2, 400);
            c.Center = new(0, -1, 0);
        });
        // The query requires a PhysicsBody, so people without one are not followed here.
        var people = Entities.Query().All<PedestrianMovementSettings, PhysicsBody>();

        // Metres are summed up second by second, because a few pedestrians turn back.
        var walked = people.ToArray().ToDictionary(static person => person, static _ => 0f);
        var waited = new HashSet<Entity>();
        for (var second = 0; second < 10; second++)
        {
            var places = walked.Keys.ToDictionary(static person => person, PlaceOf);
            for (var frame = 0; frame < 50; frame++)
            {
                town.Host.Step(0.02f);
                // Anybody who waited for a light at some time is excused from the minimum distance
                // below.
                waited.UnionWith(Waiting(people));
            }
            foreach (var (person, place) in places)
                walked[person] += Vector3.Distance(PlaceOf(person), place);
        }
        var near = 0;
        foreach (var (person, metres) in walked)
        {
            var pose = Entities.Read<LocalTransform>(person);
            var isInView = Entities.IsEnabled<InViewOfCameraTag>(person);
            if (isInView)
                near++;
            // An upward component of 0.99 allows a tilt of about 8 degrees.
            Assert.InRange(pose.Up.Y, 0.99f, 1.01f);
            Assert.InRange(pose.Position.Y, -0.05f, 0.05f);
            Assert.True(waited.Contains(person) || metres > 5);
            // The ray starts 3 metres above the feet and is 2 metres long, so it ends 1 metre
            // above the ground. It can hit a person's upper body but never the ground, and it must
            // hit exactly those who are in view.
            Assert.Equal(isInView, PhysicsWorld.Of(town.Host).Raycast(pose.Position + new Vector3(0, 3, 0), -Vector3.UnitY, 2, out _));
        }
        Assert.InRange(near, 10, 60);
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    /// <summary>Many pedestrians spawn at the kerb.</summary>
    [Fact]
    public void Pedestrians_who_spawn_at_a_crosswalk_wait_for_green_too()
    {
        town.Start();
        // No step follows the start, so this looks at people in the state in which they spawned.
        var crossing = Entities.Query()
            .All<PedestrianMovementSettings>().ToArray()
            .Where(static person => StateOf(person) == ActionState.CrossingTheRoad);
        Assert.All(crossing, static person => Assert.Equal(LightState.Green, LightOf(person)));
    }

    [Fact]
    public void Groups_stand_and_talk_all_over_the_town_until_they_walk_on()
    {
        town.Settings.talkingPedestrianSpawnChance = 0.3f;
        town.Settings.minMaxTalkTime = new(10, 20);
        town.Start();
        Entity[] talkers = [.. Entities.Query().All<TalkComponent>().ToArray()];
        // The signs of x and z divide the town into quarters, and each of the four must contain
        // talkers.
        Assert.Equal(4, talkers.Select(PlaceOf).GroupBy(static place => (place.X > 0, place.Z > 0)).Count());
        foreach (var talker in talkers)
        {
            var others = talkers.Where(other => other != talker)
                .Select(other => PlaceOf(other) - PlaceOf(talker))
                .Where(static offset => offset.Length() < 2).ToArray();
            // Min throws on an empty array, so a talker with nobody within 2 metres fails here
            // too. The lower limit keeps people from standing inside each other.
            Assert.InRange(others.Min(static offset => offset.Length()), 0.3f, 2);
            var forward = Entities.Read<LocalTransform>(talker).Forward;
            // A product above 0.5 means less than 60 degrees between his view and the direction to
            // a neighbour, so he faces at least one of them.
            Assert.Contains(others, offset => Vector3.Dot(Vector3.Normalize(offset), forward) > 0.5f);
        }

        var places = talkers.ToDictionary(static talker => talker, PlaceOf);
        // One minute is far longer than the longest talk of 20 seconds, so each of them has had
        // time to walk on.
        for (var frame = 0; frame < 60 * 50; frame++)
            town.Host.Step(0.02f);
        Assert.All(talkers, talker => Assert.True(Vector3.Distance(PlaceOf(talker), places[talker]) > 2));
        Assert.Equal([], town.Host.LogLines.Errors);
    }

    /// <summary>All groups used to part within a minute, so only people who had just appeared talked, mostly ahead of the player.</summary>
    [Fact]
    public void People_still_talk_where_the_player_has_been_for_a_while()
    {
        town.Settings.talkingPedestrianSpawnChance = 0.3f;
        // Unlike the test above, this one uses the talk time from the game's own values, because
        // their balance is what is checked.
        town.Settings.minMaxTalkTime = PeopleValues.People.minMaxTalkTime;
        town.Start();
        var talkers = Entities.Query().All<TalkComponent>();
        var first = talkers.Count;
        for (var frame = 0; frame < 90 * 50; frame++)
            town.Host.Step(0.02f);
        // The query counts again, so this compares the talkers after 90 seconds with those at the
        // start. At least half as many must remain, and no more than at first.
        Assert.InRange(talkers.Count / (float)first, 0.5f, 1);
    }

    /// <summary>
    /// The result is a finished list and doesn't change when the host steps, which the callers rely
    /// on.
    /// </summary>
    static List<Entity> Waiting(Query people) =>
        [.. people.ToArray().Where(static person => StateOf(person) == ActionState.WaitForGreenLight)];

    static ActionState StateOf(Entity person) => Entities.Read<StateComponent>(person).ActionState;

    /// <summary>
    /// Reads the light that the person's destination remembers as the previous one. It is meant for
    /// people who are crossing or have just set out, for whom that is the light they obey.
    /// </summary>
    static LightState LightOf(Entity person) =>
        Entities.Read<LightHandlerComponent>(Entities.Read<DestinationComponent>(person).PreviousLightEntity).State;

    static Vector3 PlaceOf(Entity person) => Entities.Read<LocalTransform>(person).Position;
}
