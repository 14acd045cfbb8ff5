/*
 * Plays the tile editor sample in a running host, mostly through taps, keys and a gamepad, and
 * compares the result with the tile grid, the path graph and the traffic entities. The constructor
 * loads the scene with a small town in it, so path counts are taken as differences from a count
 * made before. Taps need a place that the camera shows, which is why some tests move the object
 * named "Rig" first. ClickAsShown compares the preview with what a click changed, and CheckGraph
 * follows the connections between paths. Effects of input are read after stepping the host, and
 * many tests end by checking that no errors were logged.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A player builds roads by clicks, while cars and pedestrians use them.</summary>
public sealed class TileEditorTest : IDisposable
{
    const float TileSize = 24;

    /// <summary>
    /// The fixed seed makes random choices repeat from run to run, so a failure in traffic can be
    /// reproduced.
    /// </summary>
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    EntityManager Entities => DefaultWorldHolder.Of(host).Entities;
    TileGrid Grid => host.FindAll<TileGrid>().Single();
    RuntimeRoadTilePlacer Placer => host.FindAll<RuntimeRoadTilePlacer>().Single();

    public TileEditorTest()
    {
        // The tests turn world places into pixels and tap them, so the window has a fixed size
        // before the scene is loaded.
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        host.Load("tiles", Content.Samples.SampleScenes.All["tile-editor"]);
        host.StepFor(1);
        host.FindAll<Tutorial>().Single().SwitchPanel(false);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Nine_tiles_become_a_block_of_streets_exactly_as_previewed()
    {
        Cell corner = new(27, 19);
        // Brings the block into view. It covers the cells from (27, 19) to (29, 21), and the rig
        // goes to the middle of its first row.
        host.Find("Rig")!.Transform.Position = CellUtils.TileToWorld(corner + new Cell(1, 0), TileSize);
        var before = CountPaths();
        host.Tap(TileButton(TemplateType.Default));
        foreach (var cell in new Cell(3, 3).From(corner))
            ClickAsShown(cell);
        // The joined block has turns at its 4 corners, T crossings in the middle of its 4 sides
        // and a crossroad in the centre, though the same default tile was chosen for all nine.
        Assert.Equal([4, 4, 1], new[] { TemplateType.Turn, TemplateType.TCross, TemplateType.Cross }.Select(Count));
        Assert.Equal(44, CountPaths() - before);

        host.Tap(host.FindAll<ModePanel>().Single().removeButton);
        host.Tap(ScreenPlace(corner + Cell.One));
        host.StepFor(0.1f);
        // Without the centre, the four T crossings beside it lose one arm and become straight
        // streets, while the corners stay as they are. The ring of eight tiles has 16 paths, two a
        // tile on average.
        Assert.Equal([4, 4], new[] { TemplateType.Turn, TemplateType.Straight }.Select(Count));
        Assert.Equal(16, CountPaths() - before);

        // A scene may add buttons of its own.
        var hands = host.ActiveScene!.Create("Hands off").Add<ModeTypeViewElement>(b =>
        {
            // With this type a tap on the grid must neither add nor remove anything, so the count
            // below stays at 16.
            b.placingType = PlacingType.None;
            b.button = b.Object.Add<Button>();
        });
        hands.OnClicked += host.FindAll<TileGameManager>().Single().SetPlacingType;
        hands.button.Press();
        host.Tap(ScreenPlace(corner));
        host.StepFor(0.1f);
        Assert.Equal(16, CountPaths() - before);
        Assert.Equal([], host.LogLines.Errors);

        // An empty cell gives null, which equals no template type and so is not counted.
        int Count(TemplateType type) => new Cell(3, 3).From(corner).Count(cell => TileAt(cell)?.TemplateType == type);
    }

    /// <summary>It was shown the other way round: both directions fit the road beside it.</summary>
    [Fact]
    public void A_street_lies_as_it_was_turned_before_the_pointer_reached_the_grid()
    {
        host.Tap(TileButton(TemplateType.Straight));
        // Two quarters make half a turn, chosen while the pointer is still on the tile's button
        // and not over the grid.
        for (var quarter = 0; quarter < 2; quarter++)
            Placer.RotateSegment();
        ClickAsShown(new(18, 22));
        // A dot product above 0.9 allows about 25 degrees of error, far less than a quarter turn,
        // so the street facing the other way would fail here with about -1.
        Assert.True(Vector3.Dot(TileAt(new(18, 22))!.Transform.Forward, -Vector3.UnitX) > 0.9f);
    }

    /// <summary>After a click on "Remove", the tile in the middle of the picture used to be marked, and E removed it.</summary>
    [Fact]
    public void No_tile_is_removed_while_the_pointer_is_over_a_button()
    {
        Cell street = new(19, 20);
        // Puts the street in the middle of the picture, the place where a tile must not be marked
        // while the pointer rests on the button.
        host.Find("Rig")!.Transform.Position = CellUtils.TileToWorld(street, TileSize);
        host.Tap(host.FindAll<ModePanel>().Single().removeButton);
        host.Hit(Key.E);
        Assert.NotNull(TileAt(street));
        // The same key removes the street once the pointer is over it, which shows that the first
        // press was ignored because of the pointer and not for want of a working key.
        host.Input.Post(InputEvent.PointerMoved(ScreenPlace(street), default));
        host.Hit(Key.E);
        Assert.Null(TileAt(street));
    }

    [Fact]
    public void Streets_end_before_a_tile_that_leads_elsewhere()
    {
        Cell crossroad = new(19, 20);
        host.Tap(TileButton(TemplateType.Custom1));
        ClickAsShown(crossroad);
        // The new tile has no road to its neighbours on either side in X, so both of them are
        // closed and become dead ends.
        Assert.Equal([TemplateType.DeadEnd, TemplateType.Custom1, TemplateType.DeadEnd],
            new[] { crossroad - new Cell(1, 0), crossroad, crossroad + new Cell(1, 0) }.Select(cell => TileAt(cell)!.TemplateType));
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>The quarter lies beside the first town. Another road is laid beside it afterwards.</summary>
    [Fact]
    public void A_ready_made_quarter_joins_the_roads_beside_it_and_leaves_them_as_they_were()
    {
        Cell ofTown = new(21, 21), below = new(22, 20);
        var button = host.FindAll<ChunkButton>().Single().Object.GetInChildren<Button>().Single();
        button.Press();
        // The first press adds the quarter, and this tile of the town gains an arm towards it.
        Assert.Equal(TemplateType.TCross, TileAt(ofTown)!.TemplateType);
        Placer.Place(Placer.tileFactoryBase.GetTemplate(TemplateType.Straight, 0)!, CellUtils.TileToWorld(below, TileSize), quarters: 0);
        // The tile was placed as a straight street, but its connections follow its neighbours. Top
        // leads to the quarter, as it is the one that disappears when the quarter is taken away
        // below.
        Assert.Equal(ConnectDirection.Top | ConnectDirection.Left, TileAt(below)!.CurrentFlags);
        CheckGraph();

        // A second press on the same button takes the quarter away, and the street laid afterwards
        // has to stay with one connection less.
        button.Press();
        Assert.Equal(TemplateType.Straight, TileAt(ofTown)!.TemplateType);
        Assert.Equal(ConnectDirection.Left, TileAt(below)!.CurrentFlags);
        CheckGraph();
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>Most streets of the quarter end on the lawn. Neither end of a car may be there.</summary>
    [Fact]
    public void No_car_leaves_the_roads_where_they_end()
    {
        host.FindAll<RuntimeRoadChunkTile>().Single().SwitchState();
        for (var second = 0; second < 60; second++)
        {
            host.StepFor(1);
            foreach (var car in Entities.Query().All<TrafficTag, LocalTransform>().ToArray())
            {
                var place = Entities.Read<LocalTransform>(car);
                // Tests the points 2 in front of and 2 behind the car's position. A cell without a
                // tile gives null, which fails the pattern just as a tile that is not placed does.
                foreach (var end in (Vector3[])[place.Position - place.Forward * 2, place.Position + place.Forward * 2])
                    Assert.True(Grid.TryToGetTile(CellUtils.WorldToTile(end, TileSize)) is { Placed: true });
            }
        }
    }

    /// <summary>Cars that queued for some seconds were taken away before the player's eyes.</summary>
    [Fact]
    public void Cars_stay_when_they_queue()
    {
        host.FindAll<RuntimeRoadChunkTile>().Single().SwitchState();
        host.StepFor(5);
        // Remembers the cars of the fifth second. The test would notice one that is replaced by
        // another, since it asks for the same entities a minute later.
        var cars = Entities.Query().All<TrafficTag>().ToArray();
        host.StepFor(60);
        Assert.All(cars, car => Assert.True(Entities.Exists(car)));
    }

    [Fact]
    public void Lorries_may_use_the_streets()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        // The indices of the graph can have gaps where paths were removed, so they are filtered
        // before any path data is read.
        var paths = Enumerable.Range(0, graph.Count()).Where(graph.Exist).ToArray();
        // Without this, the check below would pass on a graph without paths.
        Assert.NotEmpty(paths);
        Assert.All(paths, path => Assert.True(graph.GetPathData(path).TrafficGroup.HasFlag(CityCars.LongVehicles)));
    }

    [Fact]
    public void The_streets_can_be_emptied_filled_again_and_reset()
    {
        var first = Describe();
        host.ExpectWithin(20, () => CountCars() > 0);
        // The same button works both ways: the first tap empties the streets, the second lets cars
        // in again.
        host.Tap(Named(TrafficButtons.Pause));
        host.ExpectWithin(5, () => CountCars() == 0);
        host.Tap(Named(TrafficButtons.Pause));
        host.ExpectWithin(20, () => CountCars() > 0);

        host.Tap(TileButton(TemplateType.Custom1));
        ClickAsShown(new(19, 20));
        Assert.NotEqual(first, Describe());

        // Without traffic, the streets are removed at once, together with those that have just closed towards the quarter.
        host.FindAll<RuntimeRoadChunkTile>().Single().SwitchState();
        host.Tap(Named(TrafficButtons.Pause));
        host.ExpectWithin(5, () => CountCars() == 0);
        host.Tap(Named("Start over"));
        // Escape must close the question without an answer. The town still differs from the first
        // one after that and after the question is asked again, so only "Remove it" resets it.
        host.Hit(Key.Escape);
        Assert.DoesNotContain(host.FindAll<Button>(), static button => button.Object.Name == "Remove it");
        host.Tap(Named("Start over"));
        Assert.NotEqual(first, Describe());
        host.Tap(Named("Remove it"));
        host.ExpectWithin(10, () => first.SequenceEqual(Describe()));
        // Traffic was paused before the reset and nobody taps the button again, so the reset
        // itself has to let the cars back in.
        host.ExpectWithin(20, () => CountCars() > 0);
        CheckGraph();
        Assert.Equal([], host.LogLines.Errors);

        Button Named(string name) => host.FindAll<Button>().Single(button => button.Object.Name == name);
        int CountCars() => Entities.Query().All<TrafficTag, LocalTransform>().Count;
        // Sorted, because the order of the keys in the grid may differ after the tiles are laid
        // anew.
        string[] Describe() => [.. Grid.data.Keys.Select(cell => $"{cell}: {TileAt(cell)?.TemplateType}").Order()];
    }

    [Fact]
    public void A_gamepad_alone_places_turns_and_removes_roads_and_moves_the_view()
    {
        host.Input.Post(InputEvent.GamepadAdded(1));
        Cell site = new(27, 19);
        var rig = host.Find("Rig")!.Transform;
        rig.Position = CellUtils.TileToWorld(site, TileSize);
        host.StepFor(0.1f);
        // South presses whatever the pointer is on, so it chooses the tile here and places it on
        // the grid below, after West has turned it by a quarter.
        PressAt(TileButton(TemplateType.Straight).Rect.Middle());
        host.PointWithStick(ScreenPlace(site));
        host.Hit(GamepadButton.West);
        host.Hit(GamepadButton.South);
        Assert.True(TileAt(site)!.IsRotated);

        // East drops the chosen tile, so that the next presses can switch to removing.
        host.Hit(GamepadButton.East);
        Assert.False(Placer.TileSelected);
        PressAt(host.FindAll<ModePanel>().Single().removeButton.Rect.Middle());
        PressAt(ScreenPlace(site));
        Assert.Null(TileAt(site));

        host.PushStick(Vector2.UnitX);
        host.StepFor(3);
        // Three seconds of full stick must move the view by about one to five tiles of 24. The
        // wide range leaves room for the exact speed.
        Assert.InRange(rig.Position.X - CellUtils.TileToWorld(site, TileSize).X, 20, 120);

        host.PointWithStick(ScreenPlace(site + new Cell(1, 0)));
        // The height is read before the right stick is pushed, and a second of zooming in must
        // bring it down to between a tenth and a half.
        var height = host.FindAll<Camera>().First().Transform.Position.Y;
        host.Input.Post(InputEvent.Axis(1, GamepadAxis.RightY, 1));
        host.StepFor(1);
        Assert.InRange(host.FindAll<Camera>().First().Transform.Position.Y / height, 0.1f, 0.5f);
        Assert.Equal([], host.LogLines.Errors);

        void PressAt(Vector2 pixels)
        {
            host.PointWithStick(pixels);
            host.Hit(GamepadButton.South);
        }
    }

    /// <summary>Clicks, and checks that exactly the previewed tiles have changed.</summary>
    void ClickAsShown(Cell cell)
    {
        // The pointer has to rest on the cell for a moment, so that the previews are up to date
        // before they are read.
        host.Input.Post(InputEvent.PointerMoved(ScreenPlace(cell), Vector2.Zero));
        host.StepFor(0.1f);
        // Preview objects that are hidden are left out, since only visible ones tell the player
        // that something will change.
        var shown = host.FindAll<PreviewService>().Single().Transform.Children.Select(child => child.Object.Get<MeshRenderer>()!)
            .Where(preview => preview.IsVisible).Select(preview => Describe(preview.Transform, preview.Mesh!)).Order().ToArray();
        // A tile that changes is replaced by a new object, so whatever is not in this set after
        // the click was changed by it. Neighbours that take another shape are found in this way
        // too.
        HashSet<RuntimeRoadTile> old = [.. host.FindAll<RuntimeRoadTile>()];
        host.Tap(ScreenPlace(cell));
        host.StepFor(0.1f);
        var changed = host.FindAll<RuntimeRoadTile>().Where(tile => !old.Contains(tile))
            .Select(tile => Describe(tile.Transform, tile.runtimeRoadTileView!.Filters[0])).Order().ToArray();
        // Both lists are sorted, so the order of the objects doesn't matter. It fails for a change
        // that was not previewed and for a preview that did not come true.
        Assert.Equal(shown, changed);

        // Mesh, cell and direction identify a tile. The forward vector has length 1, so with a
        // tile size of 1 it turns into a whole-numbered cell, and texts can be compared without
        // small rounding differences.
        static string Describe(Transform place, Mesh mesh) =>
            $"{mesh.Name} at {CellUtils.WorldToTile(place.Position, TileSize)} to {CellUtils.WorldToTile(place.Forward, 1)}";
    }

    [Fact]
    public void Roads_added_and_removed_at_random_in_traffic_leave_nothing_behind()
    {
        var random = new Random(7);
        var templates = Placer.AllTemplates();
        for (var i = 0; i < 500; i++)
        {
            // Only 7 by 6 cells are used for 500 changes, so tiles are often replaced, and some
            // removals hit empty cells.
            var place = CellUtils.TileToWorld(new(17 + random.Next(7), 18 + random.Next(6)), TileSize);
            if (random.Next(3) == 0)
                Placer.Remove(place);
            else
                Placer.Place(templates[random.Next(templates.Length)], place, quarters: random.Next(4));
            // Up to four changes fall between two steps, so the systems must also cope with tiles
            // that come and go before they have run.
            if (i % 4 == 0)
                host.Step(0.02f);
            if (i % 50 == 0)
                CheckGraph();
        }
        // Removing tiles changes the grid's data, so the keys are copied before the loop.
        foreach (var cell in Grid.data.Keys.ToArray())
            Placer.Remove(CellUtils.TileToWorld(cell, TileSize));
        host.StepFor(1);
        // Comparing arrays shows all four counts when one of them is not zero.
        Assert.Equal([0, 0, 0, 0], [CountPaths(), Entities.Query().Present<TrafficNodeComponent>().Count,
            Entities.Query().Present<NodeSettingsComponent>().Count, Entities.Query().Present<LightHandlerComponent>().Count]);
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>Checks that every path leads on to paths that exist.</summary>
    void CheckGraph()
    {
        // Changes to tiles reach the path graph when the systems run, hence one short step before
        // reading it.
        host.Step(0.02f);
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        for (var path = 0; path < graph.Count(); path++)
            if (graph.Exist(path))
                foreach (var next in graph.GetConnectedPaths(path))
                    Assert.True(graph.Exist(next), $"path {path} leads to {next}");
    }

    [Fact]
    public void A_car_and_a_pedestrian_go_where_the_player_sends_them()
    {
        // Gives cars and pedestrians time to appear before any is chosen.
        host.StepFor(5);
        var panel = host.FindAll<GameModePanel>().Single();
        host.Tap(panel.trafficModeButton!.button);
        var cars = host.FindAll<TrafficPathSelector>().Single();
        var (car, goal) = FarApart(
            Entities.Query().All<TrafficTag, LocalTransform>(),
            Entities.Query().All<TrafficNodeSettingsComponent, LocalTransform>());
        host.Tap(ScreenPlace(PlaceOf(car)));
        Assert.Equal(car, cars.SelectedEntity);
        host.Tap(ScreenPlace(goal));
        host.StepFor(0.5f);
        host.Tap(StartButton);
        host.ExpectWithin(120, () => Vector3.Distance(PlaceOf(car), goal) < 8);

        host.Tap(panel.pedestrianModeButton!.button);
        var people = host.FindAll<PedestrianPathSelector>().Single();
        (var person, goal) = FarApart(
            Entities.Query().All<PedestrianMovementSettings, LocalTransform>(),
            Entities.Query().All<NodeSettingsComponent, LocalTransform>());
        host.Tap(ScreenPlace(PlaceOf(person)));
        // Pedestrians may stand close together, so the tap can select another one than intended.
        // The test goes on with the one that was really selected.
        Assert.NotEqual(Entity.Null, person = people.SelectedEntity);
        host.Input.Post(InputEvent.PointerMoved(ScreenPlace(goal), Vector2.Zero));
        host.StepFor(0.1f);
        Assert.InRange(host.FindAll<WorldButton>().Count(), 1, 25);
        // The signs appear around the pointer, and the one nearest to the goal is pressed instead
        // of the ground itself.
        host.Tap(host.FindAll<WorldButton>().MinBy(sign => Vector3.Distance(sign.WorldPosition, goal))!.button);
        host.StepFor(0.5f);
        host.Tap(StartButton);
        host.ExpectWithin(240, () => Vector3.Distance(PlaceOf(person), goal) < 4);
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void The_help_says_when_a_car_cannot_turn_round_to_the_place_to_which_it_is_sent()
    {
        host.StepFor(5);
        host.Tap(host.FindAll<GameModePanel>().Single().trafficModeButton!.button);
        var cars = Entities.Query().All<TrafficTag, LocalTransform>().ToArray();
        // Takes a car with no other within 8 of the place across the street, since the second tap
        // would otherwise select that car instead of setting a goal.
        var car = cars.First(car =>
            IsInSight(car) && cars.All(other => other == car || Vector3.Distance(PlaceOf(other), Opposite(car)) > 8));
        host.Tap(ScreenPlace(PlaceOf(car)));
        host.Tap(ScreenPlace(Opposite(car)));
        host.StepFor(0.5f);
        Assert.Contains(host.FindAll<Label>(), static label => label.Text.StartsWith("This car can't get there"));

        Vector3 Opposite(Entity entity)
        {
            var place = Entities.Read<LocalTransform>(entity);
            // Minus the right-hand side is the left, so this is 4 to the left of the car, in the
            // opposite lane.
            return place.Position - place.Forward.RightOnGround() * 4;
        }
    }

    Button StartButton => host.FindAll<SceneEntityControlService>().Single().startButtonView!;

    /// <summary>
    /// A visible car or pedestrian, and the farthest visible node, more than four tiles away. Nobody is near the node, since a click there
    /// would select him.
    /// </summary>
    (Entity Agent, Vector3 Goal) FarApart(Query agents, Query nodes)
    {
        // Includes agents that are not in sight, since they could walk or stand near a goal as
        // well.
        Vector3[] taken = [.. agents.ToArray().Select(PlaceOf)];
        Vector3[] places =
            [.. nodes.ToArray().Where(IsInSight).Select(PlaceOf).Where(place => taken.All(other => Vector3.Distance(place, other) > 5))];
        // Finds the farthest free node for each visible agent, then the agent for which that
        // distance is largest. MaxBy throws when there is no visible agent or no free node, so a
        // poor view stops the test here.
        var pair = agents.ToArray()
            .Where(IsInSight)
            .Select(agent => (Agent: agent, Goal: places.MaxBy(place => Vector3.Distance(place, PlaceOf(agent)))))
            .MaxBy(pair => Vector3.Distance(PlaceOf(pair.Agent), pair.Goal));
        // Four tiles are 96, far more than the 8 or 4 at which the tests count an agent as
        // arrived, so a pass needs a real journey.
        Assert.True(Vector3.Distance(PlaceOf(pair.Agent), pair.Goal) > 4 * TileSize);
        return pair;
    }

    /// <summary>
    /// Finds the button through the ID of the first variant of the type. Single fails unless
    /// exactly one button shows it.
    /// </summary>
    Button TileButton(TemplateType type) => host.FindAll<TileGridViewElement>()
        .Single(view => view.ID == Placer.tileFactoryBase.GetTemplate(type, 0)!.ID).button;

    /// <summary>
    /// Null for an empty cell, and also for a cell that is held by something other than a road
    /// tile, such as the quarter.
    /// </summary>
    RuntimeRoadTile? TileAt(Cell cell) => Grid.TryToGetTile(cell)?.Get<RuntimeRoadTile>();

    int CountPaths()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        return Enumerable.Range(0, graph.Count()).Count(graph.Exist);
    }

    Vector3 PlaceOf(Entity entity) => Entities.Read<LocalTransform>(entity).Position;
    /// <summary>
    /// Counts a place as in sight when no part of the UI catches a pointer there, so that a tap
    /// reaches the world behind it.
    /// </summary>
    bool IsInSight(Entity entity) => !host.Ui.Pointers.Catches(ScreenPlace(PlaceOf(entity)));
    Vector2 ScreenPlace(Cell cell) => ScreenPlace(CellUtils.TileToWorld(cell, TileSize));

    Vector2 ScreenPlace(Vector3 place)
    {
        var at = Camera.Main!.WorldToScreen(place);
        return new(at.X, at.Y);
    }
}
