/*
 * Goes through the menu as a player does: pick a sample, start it, return with Escape, and check
 * what was shown, stored or left behind. The constructor defines the scenes, loads the fonts and
 * opens the menu, so each test begins there. Choose sets the dropdown, the Press overloads send
 * input and advance the host, and Run steps until a condition holds, usually IsAlone for the scene
 * expected next. Some tests load a scene by name instead, to leave the menu's own path out of it.
 */
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Demos;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A player starts samples from the menu, and returns with Escape.</summary>
public sealed class MenuTripsTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    public MenuTripsTest()
    {
        SampleScenes.Define(host);
        Fonts.Load(host);
        host.Load(SampleScenes.Menu);
        host.Step(0.02f);
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("steer")]
    [InlineData("splines")]
    public void The_loading_bar_only_rises_and_nothing_is_left_behind(string scene)
    {
        // Every count is taken back in the menu after a full trip, so whatever is made once on the
        // first trip is in the first count as well as the last.
        var objects = new int[3];
        for (var trip = 0; trip < objects.Length; trip++)
        {
            Choose(scene);
            Press(InputEvent.ButtonDown(1, GamepadButton.Menu));
            float shown = 0;
            Run(() =>
            {
                // While there is no bar the last value is kept, so its absence before and after
                // loading does not count as a fall.
                var progress = LoadingScreen.Instance is { IsDestroyed: false } bar ? bar.sliderImage.Value : shown;
                // The lower bound is the highest value so far, so a bar that went from 0.6 to 0.5
                // would fail here.
                Assert.InRange(progress, shown, 1);
                shown = progress;
                return IsAlone(scene);
            });
            // Proves that a bar was seen with some progress, as the range check also passes when
            // none appears.
            Assert.NotEqual(0, shown);
            for (var i = 0; i < 50; i++)
                host.Step(0.02f);
            Press(InputEvent.KeyDown(Key.Escape));
            Run(() => IsAlone(SampleScenes.Menu));
            for (var i = 0; i < 10; i++)
                host.Step(0.02f);
            objects[trip] = host.FindAll<SceneComponent>(includeInactive: true).Count();
        }
        Assert.Equal(objects[0], objects[^1]);
        // The city's entity world must be gone once the player is back in the menu.
        Assert.Null(host.EntityWorld);
        Assert.Empty(host.LogLines.Errors);
    }

    [Fact]
    public void Settings_that_were_changed_in_the_menu_apply_in_the_scene()
    {
        Choose("free-camera");
        // Rows are told apart by the text of their label, so a change to that wording breaks this
        // search.
        host.FindAll<ConfigBoolValueUIItem>()
            .Single(row => row.Object.Child("Name")!.Get<Label>()!.Text == "Show frames a second").toggle.Press();
        Press(InputEvent.ButtonDown(1, GamepadButton.Menu));
        Run(() => IsAlone("free-camera"));
        Assert.True(host.FindAll<CitySettingsInitializer>().Single().Settings.showFps);
        for (var i = 0; i < 100; i++)
            host.Step(0.02f);
        Assert.True(host.FindAll<FPSDisplay>().Single().fpsPanel.IsActiveInHierarchy);
    }

    /// <summary>A town stores how many people it has at its start. This used to overwrite the number chosen by the player.</summary>
    [Fact]
    public void A_visit_to_a_town_does_not_change_the_number_of_people_in_the_menu()
    {
        var people = GameplayRecords.Of(host)["free-camera"].People;
        // Copied before the load, because the record itself is what a visit might change.
        var chosen = people.minPedestrianCount;
        host.Load("free-camera");
        host.StepFor(2);
        Assert.Equal(chosen, people.minPedestrianCount);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(200)]
    public void The_town_seen_from_above_has_as_many_people_as_were_chosen(int chosen)
    {
        GameplayRecords.Of(host)["free-camera"].People.minPedestrianCount = chosen;
        host.Load("free-camera");
        host.StepFor(5);
        // A fifth either way is allowed: 12 to 18 people for 15, and 160 to 240 for 200.
        Assert.InRange(host.EntityWorld!.Entities.Query().All<PedestrianMovementSettings>().Count, 0.8 * chosen, 1.2 * chosen);
    }

    [Fact]
    public void The_courier_has_his_van_when_started_from_the_menu_too()
    {
        Choose("own-controller");
        Press(InputEvent.ButtonDown(1, GamepadButton.Menu));
        Run(() => IsAlone("own-controller"));
        for (var i = 0; i < 100; i++)
            host.Step(0.02f);
        var player = host.FindAll<PlayerActorTracker>().Single().Actor!;
        Assert.StartsWith("Van", player.Name);
        Assert.True(player.IsActiveInHierarchy);
    }

    [Fact]
    public void The_menu_opens_at_the_sample_that_was_just_played_even_if_it_was_started_by_name()
    {
        // The menu plays no part in this start, so its selection has to come from the scene that
        // was played.
        host.Load("spline-swarm");
        host.Step(0.02f);
        Press(InputEvent.KeyDown(Key.Escape));
        Run(() => IsAlone(SampleScenes.Menu));
        Assert.Equal("spline-swarm", host.FindAll<MainMenuSceneSelectionController>().Single().SelectedScene!.SceneName);
    }

    /// <summary>Enter did nothing on the selected sample, and the button that starts it was 15 presses away.</summary>
    [Fact]
    public void The_keys_start_a_sample_and_find_the_way_out_without_leaving_by_accident()
    {
        for (var i = 0; i < 9; i++)
            Press(Key.Down);
        var focused = host.Ui.Focus.Current!.Object.Name;
        Assert.Equal(SampleText.Of("custom-roads").Title, focused);
        // Escape goes to the title first and does not leave the menu, and one press up from there
        // leads round to "on-foot".
        Press(Key.Escape);
        Assert.Equal("Title", host.Ui.Focus.Current!.Object.Name);
        Press(Key.Up);
        Assert.Equal(SampleText.Of("on-foot").Title, host.Ui.Focus.Current!.Object.Name);
        for (var i = 0; i < 10; i++)
            Press(Key.Down);
        Press(Key.Enter);
        // The first Enter must not start the sample yet. It takes the second to leave the menu.
        Assert.True(IsAlone(SampleScenes.Menu));
        Press(Key.Enter);
        Run(() => IsAlone("splines"));
    }

    /// <summary>
    /// Press and release get a step each, so the host sees the key go down before it comes up.
    /// </summary>
    void Press(Key key)
    {
        Press(InputEvent.KeyDown(key));
        Press(InputEvent.KeyUp(key));
    }

    void Choose(string scene)
    {
        // The dropdown's value is the place of the scene in the menu's records, so the two lists
        // must keep the same order.
        host.FindAll<MainMenuSceneSelectionView>().Single().dropdown.Value =
            MenuRecords.Of(host).Scenes.FindIndex(s => s.SceneName == scene);
        host.Step(0.02f);
        host.Step(0.02f);
    }

    /// <summary>
    /// Posts a single event, so a key or button sent this way stays down unless its release is sent
    /// too.
    /// </summary>
    void Press(InputEvent e)
    {
        host.Input.Post(e);
        host.Step(0.02f);
    }

    bool IsAlone(string scene) => host.Scenes.Any(s => s.Name == scene) && host.Scenes.Count(s => s.Name != "Lasting") == 1;

    void Run(Func<bool> isOver)
    {
        // The condition is tested before each step, for at most 30 seconds, and once more in the
        // assertion, so it must bear being called again when already true. A failure lists the
        // scenes that are loaded.
        for (var i = 0; i < 1500 && !isOver(); i++)
            host.Step(0.02f);
        Assert.True(isOver(), string.Join(",", host.Scenes.Select(s => s.Name)));
    }
}
