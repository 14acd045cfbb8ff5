/*
 * Plays the sample scene "own-controller" through posted keyboard or gamepad input. The first test
 * drives the van, gets out, walks and takes another car; Move and Interact hide which device is
 * used, and GoToAnotherCar puts the courier beside a car until the game offers it. The second test
 * leaves the van standing and watches the traffic behind it. The player's actor changes with each
 * way in or out, so it is looked up again through Player, while the van and the courier are kept
 * in locals for comparison.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A player who is moved by the scene's own code, not the game's, gets in and out of cars like any other.</summary>
public sealed class CourierTest : IDisposable
{
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    /// <summary>
    /// Looked up on each use, and Single fails unless exactly one tracker exists.
    /// </summary>
    PlayerActorTracker Player => host.FindAll<PlayerActorTracker>().Single();
    PlayerInteractCarState Offered => host.FindAll<PlayerEnterCarStatePresenter>().Single().PlayerStateModel.PlayerInteractCarState;
    EntityManager Entities => host.EntityWorld!.Entities;

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(WorldSimulationType.Kelvo, false)]
    [InlineData(WorldSimulationType.Kelvo, true)]
    [InlineData(WorldSimulationType.HybridScene, false)]
    public void The_courier_leaves_his_van_walks_and_takes_another_car(WorldSimulationType form, bool hasGamepad)
    {
        // Both sets of settings get the form before the scene is loaded, so it holds whichever of
        // them the scene takes.
        foreach (var settings in (ReadOnlySpan<GeneralSettingData>)
        [
            GameplayRecords.Of(host)["own-controller"].Settings,
            GameplayRecords.Of(host)["own-controller"].SettingsForSticks
        ])
            settings.WorldSimulationType = form;
        if (hasGamepad)
            host.Input.Post(InputEvent.GamepadAdded(1));
        InputPlatform.Of(host).UsesSticks = hasGamepad;
        host.Load("own-controller", SampleScenes.All["own-controller"]);
        host.StepFor(4);
        var van = Player.Actor!;
        Assert.StartsWith("Van", van.Name);
        Assert.True(Move(2) > 3);

        Interact();
        var courier = Player.Actor!;
        Assert.NotNull(courier.Get<CourierController>());
        Assert.InRange(Vector3.Distance(courier.Transform.Position, van.Transform.Position), 1, 12);
        Assert.Equal(0, van.Get<CarSlots>()!.TakenSeatsCount);

        // The player walks in the van's direction and not to its side, where a car may have stopped.
        Assert.InRange(Move(1, isEastwards: MathF.Abs(van.Transform.Forward.X) > 0.7f), 2, 3.3f);

        GoToAnotherCar();
        Interact();
        Assert.Equal(PlayerInteractCarState.InCar, Offered);
        Assert.NotEqual(van, Player.Actor);
        Assert.True(Player.Actor!.Get<CarSlots>()!.HasDriver);
        Assert.False(courier.IsActiveInHierarchy);
        // Getting in must hand the tag over: a second one would mean that the van or the courier
        // still counts as the player.
        Assert.Equal(1, Entities.Query().All<PlayerTag>().Count);
        Assert.True(Move(3) > 3);
        Assert.Equal([], host.LogLines.Errors.Where(static line => !line.Contains("Sound id")));

        float Move(float seconds, bool isEastwards = false)
        {
            // The caller picks the axis along which the van points. With a forward of (0.9, 0,
            // 0.4), 0.9 is above 0.7, so he walks east; 0.7 is about the value at 45 degrees.
            var (key, axis) = isEastwards ? (Key.D, GamepadAxis.LeftX) : (Key.W, GamepadAxis.LeftY);
            RemoveOthersNearby();
            var from = Player.Actor!.Transform.Position;
            host.Input.Post(hasGamepad ? InputEvent.Axis(1, axis, 1) : InputEvent.KeyDown(key));
            host.StepFor(seconds);
            // The input is released before returning, or it would go on moving the player during
            // the next steps. The result is the straight distance between start and end, not the
            // length of the way.
            host.Input.Post(hasGamepad ? InputEvent.Axis(1, axis, 0) : InputEvent.KeyUp(key));
            return Vector3.Distance(from, Player.Actor.Transform.Position);
        }

        void Interact()
        {
            host.Input.Post(hasGamepad ? InputEvent.ButtonDown(1, GamepadButton.South) : InputEvent.KeyDown(Key.E));
            // The button is held for a few frames so that the press is noticed, and the three
            // seconds after its release leave time to get in or out.
            host.StepFor(0.06f);
            host.Input.Post(hasGamepad ? InputEvent.ButtonUp(1, GamepadButton.South) : InputEvent.KeyUp(Key.E));
            host.StepFor(3);
        }
    }

    /// <summary>
    /// The van follows no path, so cars notice it only by the boxes that they cast ahead. They used to wait behind it for good.
    /// </summary>
    [Fact]
    public void Cars_that_wait_behind_the_van_pass_it_when_he_does_not_drive()
    {
        host.Load("own-controller", SampleScenes.All["own-controller"]);
        host.StepFor(4);
        // Remembers cars that once stood behind the van. Only these can count as having passed,
        // not traffic that was in front of it from the start.
        HashSet<Entity> waiting = [];
        var hasPassed = false;
        for (var second = 0; second < 150 && !hasPassed; second++)
        {
            host.StepFor(1);
            var van = Player.Actor!.Transform;
            foreach (var car in Entities.Query().All<TrafficTag, SpeedComponent, LocalTransform>().ToArray())
            {
                // In the van's own space negative Z lies behind it and X to its side. A standing
                // car at (0.5, 0, -8) is waiting; if the same car is later at Z = 12, it has
                // passed.
                var offset = van.ToLocal(Entities.Read<LocalTransform>(car).Position);
                var stands = Entities.Read<SpeedComponent>(car).ValueAbs < 0.1f;
                if (stands && MathF.Abs(offset.X) < 1 && offset.Z is < 0 and > -15)
                    waiting.Add(car);
                hasPassed |= waiting.Contains(car) && offset.Z > 10;
            }
        }
        Assert.True(hasPassed);
    }

    /// <summary>Others could stand in the player's way.</summary>
    void RemoveOthersNearby()
    {
        var place = Player.Actor!.Transform.Position;
        var people = Entities.Query().All<StateComponent, LocalTransform, AliveTag>().ToArray();
        // The queries are copied into arrays first, because destroying entities changes what they
        // find. Whatever carries the player's tag stays, even within the 30 units.
        foreach (var other in Entities.Query().All<TrafficTag, LocalTransform>().Off<PooledEventTag>().ToArray().Concat(people))
            if (!Entities.Has<PlayerTag>(other) && Vector3.Distance(Entities.Read<LocalTransform>(other).Position, place) < 30)
                PoolEntityUtils.DestroyEntity(Entities, other);
    }

    /// <summary>Goes to the nearest sedan or hatchback.</summary>
    void GoToAnotherCar()
    {
        var models = host.FindAll<VehicleDataHolder>().Single().VehicleDataCollection!;
        var from = Player.Actor!.Transform.Position;
        // The car is chosen once, by its distance at the start, and kept even if another comes
        // closer. The pattern "is var name" always matches and only names the model.
        var car = Entities.Query().All<TrafficTag, CarModelComponent, LocalTransform>().Off<PooledEventTag>().ToArray()
            .Where(car => models.GetName(Entities.Read<CarModelComponent>(car).Value) is var name
                && (name.StartsWith("Sedan") || name.StartsWith("Hatchback")))
            .MinBy(car => Vector3.Distance(Entities.Read<LocalTransform>(car).Position, from));
        // The && binds first: ten steps always run, so that an offer from before he was moved
        // doesn't end the loop, and then up to 500 steps until the car is offered.
        for (var i = 0; i < 10 || i < 500 && Offered != PlayerInteractCarState.CloseToCar; i++)
        {
            // Read anew in each frame, since the car may drive on. He is put on its left, facing
            // it: with a half width of 0.9 he stands 1.6 from its centre.
            var at = Entities.Read<LocalTransform>(car);
            Player.Actor.Transform.Place(
                at.Position - at.Right * (Entities.Read<BoundsComponent>(car).Extents.X + 0.7f),
                Rotations.Look(at.Right));
            host.Step(0.02f);
        }
    }
}
