/*
 * Checks how traffic lights change over time, both those that run a fixed cycle and those that
 * vehicles request, and what the lamps of a post show. Most tests create light entities by hand,
 * step the host in frames of 0.1 s and compare the states read back from the entities. Requested
 * lights have no cycle of their own: trigger nodes tie a vehicle to the light it wants and to the
 * light of the road that must wait. Two theories test the timing arithmetic alone, and two further
 * tests need only scene objects. The host is shared by the helpers, and xUnit creates a new one
 * for each test case.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class TrafficLightsTest : IDisposable
{
    const float FrameSeconds = 0.1f;

    /// <summary>
    /// Both cycles last 40 s. This one leaves red from 39 s to 18 s of the next cycle, the other
    /// from 19 s to 38 s, so for one second at each change both are red.
    /// </summary>
    static readonly LightStateInfo[] northSouth =
        [new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 21), new(LightState.RedYellow, 1)];
    static readonly LightStateInfo[] eastWest =
        [
            new(LightState.Red, 19), new(LightState.RedYellow, 1),
            new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)
        ];

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    EntityManager Entities => DefaultWorldHolder.Of(host).Entities;

    public void Dispose() => host.Dispose();

    /// <summary>The second crossroad is added while the first one is running, as when a new tile is loaded.</summary>
    [Fact]
    public void Crossing_roads_never_have_green_together_whenever_their_lights_were_built()
    {
        Entity[] first = [AddHandler(10, northSouth), AddHandler(11, eastWest)];
        // 52.3 s is 12.3 s into the second cycle. Lights that started their cycle when they were
        // added would now be out of step with the first pair.
        Run(52.3f);
        Entity[] second = [AddHandler(20, northSouth), AddHandler(21, eastWest)];
        var seen = new HashSet<(LightState, LightState)>();
        // 900 frames are 90 s, more than two whole cycles.
        for (var i = 0; i < 900; i++)
        {
            Run(FrameSeconds);
            Assert.Equal(first.Select(StateOf), second.Select(StateOf));
            seen.Add((StateOf(first[0]), StateOf(first[1])));
        }
        // These two make sure that both roads had their turn. Without them, lights that stay red
        // would pass the last check, which counts yellow and red-yellow as not red.
        Assert.Contains((LightState.Green, LightState.Red), seen);
        Assert.Contains((LightState.Red, LightState.Green), seen);
        Assert.DoesNotContain(seen, states => states.Item1 != LightState.Red && states.Item2 != LightState.Red);
    }

    /// <summary>The lights make one step a frame and carry the rest of the time over, so a long frame doesn't shift the phase.</summary>
    [Fact]
    public void After_a_long_frame_the_lights_catch_up()
    {
        var handler = AddHandler(
            10,
            [new(LightState.Green, 10), new(LightState.RedYellow, 0), new(LightState.Yellow, 3), new(LightState.Red, 12)]);
        var world = DefaultWorldHolder.Of(host);
        // The world is updated directly here, so that the test can choose the length of the frame.
        // After 11 s the green of 10 s and the step of no length are over, and yellow runs until
        // 13 s.
        world.Update(11);
        Assert.Equal(LightState.Yellow, StateOf(handler));
        world.Update(15);
        // At 26 s the cycle of 25 s is already over and green is due, but this frame only gets
        // from yellow to red. The short frame after it makes the next step.
        Assert.Equal(LightState.Red, StateOf(handler));
        world.Update(0.1f);
        Assert.Equal(LightState.Green, StateOf(handler));
        // The switch time is the sum of the durations, 10 + 0 + 3 + 12 + 10 = 35. Counted from the
        // late frame it would be about 36.
        Assert.Equal(35, Entities.Read<LightHandlerComponent>(handler).NextSwitchTime);
    }

    [Fact]
    public void A_light_post_shows_what_cars_obey_even_while_police_direct_the_traffic()
    {
        TrafficLightFrame frame = null!;
        TrafficLightHybridService service = null!;
        SceneObject post = null!;
        host.Load("Crossroad", scene =>
        {
            var settings = scene.Create("Settings").Add<CitySettingsCoreInitializer>();
            settings.Settings.WorldSimulationType = WorldSimulationType.HybridScene;
            service = scene.Create("Lights").Add<TrafficLightHybridService>(s =>
            {
                s.citySettingsInitializer = settings;
                s.registerLightStates = true;
                s.registerLightEntities = true;
            });
            post = scene.Create("Post");
            frame = post.Add<TrafficLightFrame>(f =>
            {
                f.redLight = scene.Create("Red", post);
                f.yellowLight = scene.Create("Yellow", post);
                f.greenLight = scene.Create("Green", post);
            });
            var table = post.Add<TrafficLightObject>(p => p.connectedId = 9);
            // The frame's index is added to the connected id, so this frame shows light 9 + 1 =
            // 10.
            table.AddFrame(1, frame);
            post.Add<TrafficLightObjectAuthoring>(p => p.trafficLightObject = table);
        });
        Run(FrameSeconds);
        var handler = AddHandler(10, northSouth);
        // 45 s cover the whole cycle of 40 s, so the lamps are compared in all four states.
        for (var i = 0; i < 450; i++)
        {
            Run(FrameSeconds);
            AssertShows(StateOf(handler));
        }

        // A post out of view gets no updates. It must show the right light as soon as it is back.
        post.SetActive(false);
        // The light goes from green, about 5 s into its cycle, to red, about 25 s into it. The
        // check follows the activation without a frame between, so the post can't rely on a later
        // update.
        Run(20);
        post.SetActive(true);
        AssertShows(StateOf(handler));

        Assert.True(service.ForceLightState(10, LightState.Red));
        // 60 s are longer than the cycle, so a forced red that held only until the next switch
        // would be noticed.
        Run(60);
        AssertShows(LightState.Red);
        Assert.True(service.RemoveForceLightState(10));
        // The second call returns false because no forced state is left to remove.
        Assert.False(service.RemoveForceLightState(10));
        // A new light with the same cycle serves as the clock. The released light has to be back
        // in the phase it would have had without the police, not to go on from where it was
        // stopped.
        var cycling = AddHandler(11, northSouth);
        Run(5);
        Assert.Equal(StateOf(cycling), StateOf(handler));
        AssertShows(StateOf(cycling));

        // The police leave a light that waits for vehicles, too.
        var own = AddRequestedHandler(30);
        // With no vehicle bound to the node nobody requests the light, so it must fall back to red
        // once the forced green is removed.
        AddTrigger(Entity.Null, own, AddRequestedHandler(31), shortestGreen: 0);
        Run(FrameSeconds);
        Assert.False(service.RemoveForceLightState(30));
        Assert.True(service.ForceLightState(30, LightState.Green));
        Assert.True(service.RemoveForceLightState(30));
        Run(60);
        Assert.Equal(LightState.Red, StateOf(own));
        var car = Entities.Create();
        Entities.Add(car, LocalTransform.Identity);
        // Now a car at the node does request green. The forced red wins while it lasts, and the
        // request takes effect one frame after its removal.
        AddTrigger(car, own, AddRequestedHandler(32), shortestGreen: 0);
        Assert.True(service.ForceLightState(30, LightState.Red));
        Run(5);
        Assert.Equal(LightState.Red, StateOf(own));
        Assert.True(service.RemoveForceLightState(30));
        Run(FrameSeconds);
        Assert.Equal(LightState.Green, StateOf(own));

        // The post is moved to another crossroad.
        post.Get<TrafficLightObject>()!.connectedId = 29;
        post.SetActive(false);
        post.SetActive(true);
        service.UpdateState(30, LightState.Red);
        service.UpdateState(10, LightState.Green);
        Assert.True(frame.redLight!.IsActive);

        // Compares the state that the service reports with the lamps. Red-yellow lights two of
        // them, the other states one.
        void AssertShows(LightState state)
        {
            Assert.Equal(state, service.GetLightState(10));
            Assert.Equal(state is LightState.Red or LightState.RedYellow, frame.redLight!.IsActive);
            Assert.Equal(state is LightState.Yellow or LightState.RedYellow, frame.yellowLight!.IsActive);
            Assert.Equal(state == LightState.Green, frame.greenLight!.IsActive);
        }
    }

    /// <summary>A tram gets green where it joins the road. The road gets green again once the tram is 20 m away or removed.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_light_turns_green_for_a_tram_and_back_when_it_has_left(bool vanishes)
    {
        var own = AddRequestedHandler(10);
        var road = AddRequestedHandler(11);
        var tram = Entities.Create();
        Entities.Add(tram, LocalTransform.At(new Vector3(0, 0, -3), Quaternion.Identity));
        var node = AddTrigger(tram, own, road, shortestGreen: 0);

        // The node is at the origin and the limit is 20 m. The last position, 19 m, gives 361,
        // which is still below the squared limit of 400.
        for (var z = -3; z < 20; z++)
        {
            Entities.Write<LocalTransform>(tram).Position.Z = z;
            Run(FrameSeconds);
            Assert.Equal((LightState.Green, LightState.Red), (StateOf(own), StateOf(road)));
        }
        // Something stops the tram. A car that waits for green might be in its way.
        Run(26);
        // The tram stands at 19 m and has had green for 2.3 + 26 = 28.3 s, so a request doesn't
        // hold the light forever. Ten seconds later it must have its green back.
        Assert.Equal((LightState.Red, LightState.Green), (StateOf(own), StateOf(road)));
        Run(10);
        Assert.Equal((LightState.Green, LightState.Red), (StateOf(own), StateOf(road)));
        if (vanishes)
            Entities.Destroy(tram);
        else
            Entities.Write<LocalTransform>(tram).Position.Z = 20;
        Run(FrameSeconds);
        Assert.Equal((LightState.Red, LightState.Green), (StateOf(own), StateOf(road)));
        Assert.False(Entities.IsEnabled<LightTriggerEnabledTag>(node));
    }

    /// <summary>
    /// Cars used to get green under a train that stood on the road for long, and had to wait after one that passed quickly. A car requests
    /// the same light on another lane, which crosses another road.
    /// </summary>
    [Fact]
    public void The_road_is_closed_exactly_as_long_as_a_train_is_there()
    {
        // All three lights hang together: the train and the car request the same one, and each
        // closes a road of its own.
        var own = AddRequestedHandler(10);
        Entity[] roads = [AddRequestedHandler(11), AddRequestedHandler(12)];
        // The 60 s are longer than a tram may keep its green, and the 1 s is shorter than the
        // shortest green of 4 s. Neither limit may apply while a train takes part.
        foreach (var seconds in (int[])[60, 1])
        {
            Entity[] vehicles = [Entities.Create(ComponentType.Of<TrainTag>()), Entities.Create()];
            foreach (var vehicle in vehicles)
                Entities.Add(vehicle, LocalTransform.Identity);
            Entity[] nodes = [.. vehicles.Zip(roads, (vehicle, road) => AddTrigger(vehicle, own, road, shortestGreen: 4))];
            for (var i = 0; i < seconds / FrameSeconds; i++)
            {
                Run(FrameSeconds);
                AssertShown(LightState.Green, LightState.Red);
            }
            // The car goes first. Its road must stay closed too, because the light it requested is
            // still held by the train.
            Entities.Destroy(vehicles[1]);
            Run(FrameSeconds);
            AssertShown(LightState.Green, LightState.Red);
            Entities.Destroy(vehicles[0]);
            // A single frame has to be enough to open both roads, even in the round of 1 s.
            Run(FrameSeconds);
            AssertShown(LightState.Red, LightState.Green);
            Assert.DoesNotContain(nodes, Entities.IsEnabled<LightTriggerEnabledTag>);
        }

        void AssertShown(LightState forTrain, LightState forCars) =>
            Assert.Equal([forTrain, forCars, forCars], roads.Prepend(own).Select(StateOf));
    }

    /// <summary>Cars right before the line drove past red, because the road's light turned from green to red at once.</summary>
    [Fact]
    public void Every_green_that_a_car_requests_or_ends_is_followed_by_yellow()
    {
        var own = AddRequestedHandler(10);
        var road = AddRequestedHandler(11);
        var car = Entities.Create();
        Entities.Add(car, LocalTransform.Identity);
        var node = AddTrigger(car, own, road, shortestGreen: 4, yellow: 3);
        // The road's yellow comes first, and the car gets green only when it is over.
        AssertShows(seconds: 3, LightState.Red, LightState.Yellow);
        AssertShows(seconds: 4, LightState.Green, LightState.Red);
        // The car leaves after 4 s, when the shortest green has just been served, so its yellow
        // begins in the next frame.
        Entities.Destroy(car);
        AssertShows(seconds: 3, LightState.Yellow, LightState.Red);
        AssertShows(seconds: 1, LightState.Red, LightState.Green);
        Assert.False(Entities.IsEnabled<LightTriggerEnabledTag>(node));

        void AssertShows(float seconds, LightState forCar, LightState forRoad)
        {
            for (var i = 0; i < seconds / FrameSeconds; i++)
            {
                Run(FrameSeconds);
                Assert.Equal((forCar, forRoad), (StateOf(own), StateOf(road)));
            }
        }
    }

    /// <summary>
    /// An empty cycle gives a duration of 0 and no states to step through, so this light changes
    /// only by requests or by force.
    /// </summary>
    Entity AddRequestedHandler(int id)
    {
        var handler = AddHandler(id, []);
        Entities.Add<LightHandlerOverrideStateTag>(handler);
        return handler;
    }

    /// <summary>A node at which the vehicle requests its own light, while the road waits.</summary>
    Entity AddTrigger(Entity vehicle, Entity own, Entity road, float shortestGreen, float yellow = 0)
    {
        var node = Entities.Create(
            ComponentType.Of<DynamicBuffer<LightTriggerRelatedEntity>>(),
            ComponentType.Of<LightTriggerEnabledTag>());
        Entities.Add(node, LocalTransform.Identity);
        Entities.Add(node, new LightTrigger
        {
            TriggerDistanceSQ = 400,
            SourceLightEntity = own,
            ShortestGreen = shortestGreen,
            Yellow = yellow,
        });
        Entities.Add(node, new LightTriggerBinding { TriggerEntity = vehicle });
        Entities.Buffer<LightTriggerRelatedEntity>(node).Add(new LightTriggerRelatedEntity { LightEntity = road });
        return node;
    }

    /// <summary>
    /// An offset of 11 falls 1 s into yellow, so 2 s of it come first and the cut-off second goes
    /// to the end. An offset of 10 falls on a boundary and leaves no piece of zero length. From a
    /// full cycle of 25 s on, the cycle stays as it is: 99 isn't wrapped to 24.
    /// </summary>
    [Theory]
    [InlineData(11, "Yellow 2, Red 12, Green 10, Yellow 1")]
    [InlineData(25, "Green 10, Yellow 3, Red 12")]
    [InlineData(10, "Yellow 3, Red 12, Green 10")]
    [InlineData(99, "Green 10, Yellow 3, Red 12")]
    public void A_cycle_can_start_at_any_time_within_itself(float offset, string expected)
    {
        var shifted = TrafficLightTimingUtils.GetLightStatesWithTimeOffset(
            [new(LightState.Green, 10), new(LightState.Yellow, 3), new(LightState.Red, 12)], offset)!;
        Assert.Equal(expected, string.Join(", ", shifted.Select(state => $"{state.LightState} {state.Duration}")));
    }

    /// <summary>
    /// The road's green begins at 5 s of a cycle of 30 s. An offset of 20 gives an arrow from 25 s
    /// to 35 s, which is split into 25 to 30 and 0 to 5. Offsets of -20 and 40 both wrap to a start
    /// at 15 s. A duration longer than the cycle gives one green for all of it.
    /// </summary>
    [Theory]
    [InlineData(0, 10, "Red 5, Green 10, Red 15")]
    [InlineData(20, 10, "Green 5, Red 20, Green 5")]
    [InlineData(-8, 10, "Green 7, Red 20, Green 3")]
    [InlineData(-20, 10, "Red 15, Green 10, Red 5")]
    [InlineData(40, 10, "Red 15, Green 10, Red 5")]
    [InlineData(0, 31, "Green 30")]
    public void An_arrow_is_green_at_a_set_time_from_the_green_of_its_road(float offset, float duration, string expected)
    {
        var arrow = TrafficLightTimingUtils.GetArrowLightStates(
            [new(LightState.Red, 5), new(LightState.Green, 10), new(LightState.Yellow, 3), new(LightState.Red, 12)], offset, duration);
        Assert.Equal(expected, string.Join(", ", arrow.Select(state => $"{state.LightState} {state.Duration}")));
    }

    /// <summary>The post has faces for two roads that cross. Turned by 90 degrees, its faces swap their groups.</summary>
    [Fact]
    public void A_post_that_is_turned_shows_the_lights_of_the_other_road()
    {
        host.Load("Post", static scene => { });
        var post = host.Scenes[^1].Create("Post").Add<TrafficLightObject>();
        var ahead = host.Scenes[^1].Create("Ahead", post.Object).Add<TrafficLightFrame>();
        var across = host.Scenes[^1].Create("Across", post.Object).Add<TrafficLightFrame>();
        across.Transform.Rotation = Rotations.Yaw(90);
        post.AddFrame(0, ahead);
        post.AddFrame(1, across);
        // The offset shifts both indexes and wraps round at two frames: 0 becomes 1, and 1 becomes
        // 0.
        post.SetIndexOffset(1);
        Assert.Equal((1, 0), (post.GetCurrentIndexFrame(ahead), post.GetCurrentIndexFrame(across)));
        // Choosing by direction replaces the offset: the frame that looks along the given
        // direction gets index 0, the one turned by 90 degrees gets 1.
        post.SetFrameIndexesByDirection(Vector3.UnitZ, 0);
        Assert.Equal((0, 1), (post.GetCurrentIndexFrame(ahead), post.GetCurrentIndexFrame(across)));
    }

    [Fact]
    public void A_light_is_never_dark_while_its_colour_changes()
    {
        host.Load("Lamp", static scene => { });
        var lamp = host.Scenes[^1].Create("Lamp");
        var mesh = lamp.Add<MeshRenderer>();
        var frame = lamp.Add<TrafficLightCubeFrame>(f => f.lightMesh = mesh);
        host.Step(FrameSeconds);
        // Red is shown before green because tuple items are evaluated from left to right. The next
        // step needs the lamp to be left on green.
        Assert.Equal((new Color(1, 0, 0), new Color(0, 1, 0)), (Shown(LightState.Red), Shown(LightState.Green)));
        frame.SwitchLight(TrafficLightFrameBase.LightColor.Green, isOn: false);
        Assert.Equal(new Color(0, 1, 0), mesh.Properties!.GetColor("_BaseColor"));

        // Reads the colour right after the change, with no frame between, so a dark moment would
        // be seen.
        Color Shown(LightState state)
        {
            frame.UpdateState(state);
            return mesh.Properties!.GetColor("_BaseColor");
        }
    }

    LightState StateOf(Entity handler) => Entities.Read<LightHandlerComponent>(handler).State;

    /// <summary>
    /// Makes one step for each started frame length, so one frame's worth is exactly one step. For
    /// long times, rounding of the repeated subtraction can add or save a step.
    /// </summary>
    void Run(float seconds)
    {
        for (; seconds > 0; seconds -= FrameSeconds)
            host.Step(FrameSeconds);
    }

    /// <summary>
    /// Creates a light that runs through the given states in their order. The cycle's duration must
    /// be the sum of the states' durations, so it is computed here and not passed in.
    /// </summary>
    Entity AddHandler(int id, LightStateInfo[] cycle)
    {
        var handler = Entities.Create(ComponentType.Of<LightHandlerInitTag>(), ComponentType.Of<LightHandlerStateUpdateTag>());
        Entities.Add(handler, new LightHandlerComponent { CycleDuration = cycle.Sum(static state => state.Duration) });
        Entities.Add(handler, new LightHandlerID { Value = id });
        Entities.Add<DynamicBuffer<LightHandlerStateElement>>(handler);
        foreach (var (state, duration) in cycle)
            Entities.Buffer<LightHandlerStateElement>(handler)
                .Add(new LightHandlerStateElement { LightState = state, Duration = duration });
        return handler;
    }
}
