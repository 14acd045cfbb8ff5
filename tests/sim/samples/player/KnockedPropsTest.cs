/*
 * Lets a stray car knock over the traffic light and the hydrant nearest to a chosen place, then
 * takes the player far away and back to see them restored. The constructor loads the scene and
 * picks the two props, which the test then follows by entity through both rounds. GoTo moves the
 * player, Hit runs the car, and IsDown, IsLit and Sprays read the outcome from the entities'
 * components.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Props that a car knocks over near the player.</summary>
public sealed class KnockedPropsTest : IDisposable
{
    /// <summary>
    /// The second place is built from the first, so their order matters. It lies about 230 metres
    /// away.
    /// </summary>
    static readonly Vector3 between = Content.Town.UsualPlace + new Vector3(75, 0, 67), farAway = between + new Vector3(195, 0, 123);

    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };
    readonly Entity light, hydrant;

    EntityManager Entities => host.EntityWorld!.Entities;

    public KnockedPropsTest()
    {
        host.Load("on-foot", static scene => GameplayScene.Fill(scene, "on-foot"));
        host.StepFor(3);
        light = Nearest<LightPropTag>();
        hydrant = Nearest<HydrantTag>();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_hit_light_goes_dark_and_a_hit_hydrant_sprays_and_both_are_whole_again_when_the_player_returns()
    {
        GoTo(between);
        // The second round begins with the same checks as the first, and these prove that both
        // props were made whole by the return.
        for (var round = 0; round < 2; round++)
        {
            host.StepFor(2);
            Assert.Equal((false, true), (IsDown(light), IsLit));
            Assert.Equal((false, false), (IsDown(hydrant), Sprays));

            foreach (var prop in (Entity[])[light, hydrant])
                Hit(prop);
            Assert.Equal((true, false), (IsDown(light), IsLit));
            Assert.Equal((true, true), (IsDown(hydrant), Sprays));

            GoTo(farAway);
            host.StepFor(5);
            GoTo(between);
        }
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>
    /// A prop counts as down when it is marked as damaged or leans by more than about 26 degrees,
    /// where the upward part of its own axis falls below 0.9.
    /// </summary>
    bool IsDown(Entity prop) =>
        Entities.IsEnabled<PropsDamagedTag>(prop)
        || Vector3.Transform(Vector3.UnitY, Entities.Read<LocalTransform>(prop).Rotation).Y < 0.9f;

    /// <summary>
    /// A related entity without a particle reference reads as not spraying.
    /// </summary>
    bool Sprays => Entities.TryRead(Entities.Read<PropsVFXData>(hydrant).RelatedEntity, out ParticleRef water) && water.Value!.IsPlaying;

    bool IsLit
    {
        get
        {
            foreach (var element in Entities.Buffer<LightFrameEntityHolderElement>(light))
            {
                var lamps = Entities.Read<LightFrameData>(element.FrameEntity);
                // One lit lamp in any frame is enough, whatever its colour. Frames may lack a
                // lamp, so null entities are passed over before their component is read.
                foreach (var lamp in (Entity[])[lamps.RedEntity, lamps.YellowEntity, lamps.GreenEntity])
                    if (lamp != Entity.Null && Entities.IsEnabled<MeshInstance>(lamp))
                        return true;
            }
            return false;
        }
    }

    void Hit(Entity prop)
    {
        Vector3 place = Entities.Read<LocalTransform>(prop).Position, aside = Vector3.UnitX * 6;
        // The car's way runs 12 metres along X with the prop in the middle, so it drives straight
        // over it.
        var car = StrayCar.Add(host.ActiveScene!, CarKinds.Of(CarModels.Pickup), [place + aside, place - aside]);
        host.StepFor(6);
        // The car is removed at once so that it can't stand in the way of the next hit.
        car.Object.DestroyNow();
        host.StepFor(0.2f);
    }

    /// <summary>
    /// Distance is taken from the initial position, so the choice does not depend on where a prop
    /// lies now.
    /// </summary>
    Entity Nearest<T>() => Entities.Query().All<PropsComponent>().Present<T>().ToArray()
        .MinBy(prop => Vector3.Distance(between, Entities.Read<PropsComponent>(prop).InitialPosition));

    void GoTo(Vector3 place)
    {
        Entities.Write<LocalTransform>(host.FindAll<PlayerActorTracker>().Single().PlayerEntity).Position = place;
        host.StepFor(0.1f);
    }
}
