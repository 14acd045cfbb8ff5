/*
 * Plays the traffic situations of the road debugger scene and checks how their cars spawn, drive,
 * meet and disappear. The constructor loads the scene, finds two situations by their descriptions
 * and steps until the second is initialized, so each test begins with working debuggers. Tests
 * call Spawn, Clear and OnListChanged directly, or reach the same actions through keys, a gamepad
 * or the model list. Spawning and removal show only after some frames, which is why a short wait
 * comes before the cars are read again.
 */
using System.Numerics;
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Debug;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The sample's traffic situations, started through the same functions as from their panel.</summary>
public sealed class RoadDebuggerTest : IDisposable
{
    const float FrameSeconds = 0.02f;

    readonly Host host = new() { Random = new SeededRandom(5), IsRepeatable = true };
    readonly TrafficRoadDebugger arrivals, standing;

    public RoadDebuggerTest()
    {
        StartScenes.Define(host);
        host.Load("road-debugger");
        arrivals = Find("Four cars arrive at once");
        standing = Find("Passing a standing car");
        // Gives up after 10 s of simulated time, so a scene that never gets ready makes a test
        // fail instead of hang.
        for (float time = 0; time < 10 && !standing.IsInitialized; time += FrameSeconds)
            host.Step(FrameSeconds);
        host.StepFor(0.1f);
    }

    EntityManager Entities => host.EntityWorld!.Entities;

    [Fact]
    public void Cars_start_where_and_when_their_lanes_say_and_are_removed_on_request()
    {
        Assert.Equal(4, Cars(arrivals).Length); // this situation starts by itself
        standing.Spawn();
        host.StepFor(0.1f);
        var cars = Cars(standing);
        Assert.Equal(2, cars.Length);
        // Cars come in the order of their lanes, so the same index fits both. The 1.5 m allow for
        // the distance driven since the spawn.
        for (var i = 0; i < cars.Length; i++)
            Assert.InRange(Vector3.Distance(PlaceOf(cars[i]), StartOf(standing.TrafficSpawnTestInfos[i])), 0, 1.5f);

        var start = PlaceOf(cars[0]);
        // The third lane has a delay: its car must still be missing 3.6 s after the spawn and be
        // there after 4.2 s.
        host.StepFor(3.5f);
        Assert.Equal(2, Cars(standing).Length);
        host.StepFor(0.6f);
        Assert.Equal(3, Cars(standing).Length);
        host.StepFor(7);
        Assert.InRange(Vector3.Distance(PlaceOf(cars[0]), start), 0, 0.3f);
        Assert.InRange(PlaceOf(cars[1]).X - start.X, 5, 200); // the second car has passed the first

        // Read again so that the late third car is also checked for removal.
        cars = Cars(standing);
        standing.Clear();
        host.StepFor(0.1f);
        Assert.DoesNotContain(cars, Entities.Exists);
        // Clearing one situation must leave the cars of the other alone.
        Assert.All(Cars(arrivals), car => Assert.True(Entities.Exists(car)));
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>They used to wait for each other in the middle of the junction until the next ones replaced them.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(30)]
    [InlineData(10)]
    public void Four_cars_that_arrive_at_once_all_cross_the_junction_before_the_next_ones_come(int framesPerSecond)
    {
        const float junctionReach = 15;
        // The four lanes end on different sides of the junction, so the mean of their ends serves
        // as its middle.
        var middle = arrivals.TrafficSpawnTestInfos.Aggregate(Vector3.Zero, (sum, lane) => sum + lane.Path!.EndPosition / 4);
        for (var round = 0; round < 4; round++)
        {
            var cars = Cars(arrivals);
            HashSet<Entity> entered = [], left = [];
            // Runs until the debugger replaces its cars. By then all four must have come within 15
            // m of the middle and gone out of reach again; a car that is still waiting outside
            // counts as neither.
            while (Cars(arrivals).SequenceEqual(cars))
            {
                foreach (var car in cars)
                    if (Vector3.Distance(PlaceOf(car), middle) < junctionReach)
                        entered.Add(car);
                    else if (entered.Contains(car))
                        left.Add(car);
                host.Step(1f / framesPerSecond);
            }
            Assert.Equal(4, left.Count);
            host.StepFor(0.1f);
        }
    }

    [Fact]
    public void After_the_keys_for_another_situation_and_for_removing_its_cars_Enter_sends_new_ones()
    {
        // This is the key 3, for the third situation in the list.
        host.Hit(Key.Digit1 + 2);
        host.StepFor(0.1f);
        Assert.Equal(2, Cars(standing).Length);
        host.Hit(Key.Backspace);
        host.StepFor(0.1f);
        Assert.Empty(Cars(standing));
        host.Hit(Key.Enter);
        host.StepFor(0.1f);
        Assert.Equal(2, Cars(standing).Length);
    }

    /// <summary>Cars used to be too fast to stop, and new ones spawned inside cars that had just started.</summary>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.1f)]
    public void Cars_that_meet_stop_before_they_collide_at_any_frame_rate(float frameSeconds)
    {
        const float untilAllHaveMet = 9;
        List<string> hits = [];
        TrafficRoadDebugger[] situations = [.. host.FindAll<TrafficRoadDebugger>()];
        foreach (var situation in situations)
        {
            // Clears every situation before each run, so that a hit can only come from the one
            // being played.
            Array.ForEach(situations, static other => other.Clear());
            host.StepFor(0.1f);
            situation.Spawn();
            for (float time = 0; time < untilAllHaveMet; time += frameSeconds)
            {
                host.Step(frameSeconds);
                // Cars spawn at different times, so new ones are looked for after each frame. The
                // array is needed because the loop adds components to the objects it goes through.
                foreach (var hull in host.FindAll<CarEntityAdapter>().Where(static hull => hull.Get<HitList>() is null).ToArray())
                    hull.Object.Add<HitList>(list => list.Hits = hits);
            }
        }
        // Comparing with an empty list, rather than counting, prints the time, place and speed of
        // each hit on failure.
        Assert.Equal([], hits);
    }

    /// <summary>
    /// Notes the hard hits of one car in a list that all cars share. Two cars that collide may both
    /// report it.
    /// </summary>
    sealed class HitList : SceneComponent
    {
        public List<string> Hits = [];

        protected override void CollisionBegan(Contact contact)
        {
            // Only the speed along the contact normal counts, so cars that scrape past each other
            // at speed aren't reported. The limit of 1 m/s is 3.6 km/h.
            var speed = MathF.Abs(Vector3.Dot(contact.RelativeVelocity, contact.Normal));
            // Contacts with the ground or other things that don't belong to a car are ignored.
            if (speed > 1 && contact.Other.Object.GetInParents<CarEntityAdapter>() is not null)
                Hits.Add($"{Host.Time.Now:0.0} s, {contact.Point:0}, {speed * 3.6f:0} km/h");
        }
    }

    [Fact]
    public void New_cars_replace_the_old_ones_and_follow_changed_settings()
    {
        standing.Spawn();
        // One second is too short for the delayed third car, so two cars are expected here and
        // after the next spawns.
        host.StepFor(1);
        var first = Cars(standing);
        var idle = standing.TrafficSpawnTestInfos[0];
        var behind = standing.TrafficSpawnTestInfos[1];
        idle.SpawnOnce = true;
        behind.NormalizedPathPosition = 0.3f;
        // Must follow the edits above, and the next Spawn shows their effect.
        standing.OnListChanged();
        host.StepFor(0.2f);

        standing.Spawn();
        host.StepFor(0.1f);
        Assert.DoesNotContain(first, Entities.Exists);
        var second = Cars(standing);
        Assert.Equal(2, second.Length);
        Assert.InRange(Vector3.Distance(PlaceOf(second[1]), StartOf(behind)), 0, 1.5f);

        standing.Spawn();
        host.StepFor(0.1f);
        // The lane with SpawnOnce had its turn in the spawn before, so only the car behind it
        // returns.
        Assert.Single(Cars(standing));

        // The car of the last lane hasn't spawned yet, and must not spawn any more.
        standing.Clear();
        // Longer than the third lane's delay of about 4 s, so a spawn that was still pending would
        // show up.
        host.StepFor(5);
        Assert.Empty(Cars(standing));
    }

    [Fact]
    public void A_gamepad_alone_chooses_a_situation_and_spawns_and_removes_its_cars()
    {
        // The first situation is chosen at the start, so two presses lead to the third.
        Press(GamepadButton.RightShoulder);
        Press(GamepadButton.RightShoulder);
        Assert.Empty(Cars(arrivals)); // the cars of the other situation are removed
        Press(GamepadButton.South);
        Assert.Equal(2, Cars(standing).Length);

        // The focus moves past the choice of the model and down to the first lane's switches, and then up to the slider for its car's start
        // position.
        var start = standing.TrafficSpawnTestInfos[0].NormalizedPathPosition;
        foreach (var button in (ReadOnlySpan<GamepadButton>)
        [
            GamepadButton.DpadDown, GamepadButton.DpadDown, GamepadButton.DpadDown, GamepadButton.DpadLeft, GamepadButton.DpadUp
        ])
            Press(button);
        Press(GamepadButton.DpadRight);
        // One press moves the slider by about 0.05 of the lane's length.
        Assert.InRange(standing.TrafficSpawnTestInfos[0].NormalizedPathPosition, start + 0.04f, start + 0.06f);
        Press(GamepadButton.West);
        Assert.Empty(Cars(standing));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(9)] // below the edge of the list
    public void All_cars_are_of_the_model_that_was_chosen_from_the_list(int option)
    {
        Press(GamepadButton.RightShoulder);
        Press(GamepadButton.RightShoulder);
        var models = host.FindAll<Dropdown>().Single(dropdown => dropdown.Object.Name == "Model");
        host.Tap(models);
        Press(GamepadButton.DpadUp); // leads from the first row to the last one
        // Starting at -1 adds one press, which wraps from the last row to the first. For option 2
        // the focus goes from the last row to 0, 1 and 2.
        for (var row = -1; row < option; row++)
            Press(GamepadButton.DpadDown);
        Press(GamepadButton.South);
        host.StepFor(0.1f);

        Assert.Equal(option, models.Value);
        standing.Spawn();
        host.StepFor(0.1f);
        // The first entry of the list isn't a model, so option 2 stands for model 1 and option 9
        // for model 8.
        Assert.All(Cars(standing), car => Assert.Equal(option - 1, Entities.Read<CarModelComponent>(car).Value));
    }

    /// <summary>
    /// Releases the button as well, so that the next press of the same one counts as new. Each call
    /// takes 0.2 s of simulated time.
    /// </summary>
    void Press(GamepadButton button)
    {
        host.Input.Post(InputEvent.ButtonDown(1, button));
        host.StepFor(0.1f);
        host.Input.Post(InputEvent.ButtonUp(1, button));
        host.StepFor(0.1f);
    }

    TrafficRoadDebugger Find(string description) => host.FindAll<TrafficRoadDebugger>().Single(d => d.description == description);

    /// <summary>
    /// Copies the entities, so the result stays as it was while the debugger goes on to spawn or
    /// remove cars.
    /// </summary>
    static Entity[] Cars(TrafficRoadDebugger debugger) => [.. debugger.GetSpawnedCars()!.AsSpan().ToArray().Select(car => car.CarEntity)];

    /// <summary>
    /// Drops the height, so that distances are measured on the ground. Fails for a car that has
    /// been removed.
    /// </summary>
    Vector3 PlaceOf(Entity car) => Entities.Read<LocalTransform>(car).Position with { Y = 0 };

    /// <summary>A point between the ends is enough, because these lanes are straight.</summary>
    static Vector3 StartOf(TrafficSpawnTestInfo lane) =>
        Vector3.Lerp(lane.Path!.StartPosition, lane.Path.EndPosition, lane.NormalizedPathPosition);

    public void Dispose() => host.Dispose();
}
