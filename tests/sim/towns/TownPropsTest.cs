/*
 * Checks lamp posts, traffic lights and hydrants in a scene where a stray car drives about one
 * junction and knocks them over. Props are assigned to that junction by their initial position, so
 * they are still found after they have fallen. One test follows damage and restoration, one makes
 * sure that the stray car never gets stuck, and one that ordinary traffic damages nothing
 * elsewhere.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TownPropsTest
{
    /// <summary>
    /// A new host for each test, as xUnit creates the class anew; the same seed makes the stray car
    /// and the traffic repeat their drives.
    /// </summary>
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    [Fact]
    public void Lights_and_hydrants_that_a_car_has_knocked_over_are_restored_when_the_camera_returns()
    {
        host.Load("town-props", Content.TownPropsScene.Fill);
        // Within 30 s the stray car has to hit all the props at its junction, since the assertions
        // below allow no exception.
        host.StepFor(seconds: 30);
        Entity[] lights = AtJunction<LightPropTag>(), hydrants = AtJunction<HydrantTag>();
        Entity[] all = [.. lights, .. hydrants];
        Assert.NotEmpty(lights);
        Assert.NotEmpty(hydrants);
        Assert.All(all, prop => Assert.True(Entities.IsEnabled<PropsDamagedTag>(prop)));
        Assert.Equal((0, 0), (lights.Sum(LitLamps), LitStreetLamps(lights)));
        // One jet per fallen hydrant. The query covers the whole town, so a jet anywhere else
        // would fail the test too.
        Assert.Equal(hydrants.Length, Entities.Query().All<ParticleRef>().Count);

        Vector3 away = new(0, 0, -600);
        // The props are restored while the camera is 600 m away; the test itself doesn't move it
        // back.
        host.FindAll<Camera>().First().Transform.Position += away;
        host.StepFor(seconds: 20);
        Assert.All(all, prop => Assert.False(Entities.IsEnabled<PropsDamagedTag>(prop)));
        Assert.Equal(0, Entities.Query().All<ParticleRef>().Count);
        Assert.All(
            all,
            prop => Assert.InRange(
                Vector3.Distance(Entities.Read<LocalTransform>(prop).Position, Entities.Read<PropsComponent>(prop).InitialPosition),
                0, 0.1f));
        // A working light shows one lamp, or two at once, such as red with yellow.
        Assert.All(lights, light => Assert.InRange(LitLamps(light), 1, 2));
        Assert.NotEqual(0, LitStreetLamps(lights));
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>He used to push against a tree for good after his first round.</summary>
    [Fact]
    public void The_bad_driver_drives_on_whatever_he_runs_against()
    {
        host.Load("town-props", Content.TownPropsScene.Fill);
        var car = host.FindAll<Content.StrayCar>().Single().Transform;
        // Thirty times in a row, the car has to get more than 8 m from where it was, within 10 s
        // each time. The place is noted anew in each round, so a car that gets stuck later is
        // found as well.
        for (var i = 0; i < 30; i++)
        {
            var place = car.Position;
            host.ExpectWithin(10, () => Vector3.Distance(place, car.Position) > 8);
        }
    }

    [Fact]
    public void Cars_of_the_traffic_knock_nothing_over()
    {
        host.Load("town-props", Content.TownPropsScene.Fill);
        host.StepFor(seconds: 30);
        // Props at the stray car's junction are left out, since they are meant to fall.
        var fallen = Entities.Query().All<PropsComponent, PropsDamagedTag>().ToArray().Where(prop => !IsAtJunction(prop));
        // Compares positions instead of entities, so that a failure shows where the props stood.
        Assert.Equal([], fallen.Select(prop => Entities.Read<PropsComponent>(prop).InitialPosition));
    }

    /// <summary>
    /// Copies the matches into an array, so that the same props can be checked again after the
    /// simulation has run on.
    /// </summary>
    static Entity[] AtJunction<T>() => [.. Entities.Query().All<PropsComponent, T>().ToArray().Where(IsAtJunction)];

    /// <summary>Whether the prop stands at the junction where the scene's bad driver drives.</summary>
    static bool IsAtJunction(Entity prop) =>
        Vector3.Distance(Content.TownPropsScene.Junction, Entities.Read<PropsComponent>(prop).InitialPosition) < 35;

    /// <summary>Only some light posts carry a street lamp, whose light is a separate mesh.</summary>
    static int LitStreetLamps(Entity[] posts) =>
        Entities.Query().All<Parent, MeshInstance>().ToArray().Count(light => posts.Contains(Entities.Read<Parent>(light).Value));

    /// <summary>
    /// Counts over all frames of the post. A lamp is lit when its mesh is enabled, and a frame may
    /// lack one of the three, so Null is ruled out before the entity is asked.
    /// </summary>
    static int LitLamps(Entity post)
    {
        var count = 0;
        foreach (var element in Entities.Buffer<LightFrameEntityHolderElement>(post))
        {
            var lamps = Entities.Read<LightFrameData>(element.FrameEntity);
            count += new[] { lamps.RedEntity, lamps.YellowEntity, lamps.GreenEntity }
                .Count(lamp => lamp != Entity.Null && Entities.IsEnabled<MeshInstance>(lamp));
        }
        return count;
    }
}
