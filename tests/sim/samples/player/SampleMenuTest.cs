/*
 * Drives the samples' menu through its widgets, keys and gamepad, and checks what reaches the
 * settings behind it. Open starts a host whose first scene has two tabs made from the Settings
 * class here, loads the menu and hands out the second tab's record. Press and Row find widgets by
 * their text. Hosts opened in one test share a folder, so disposing one and opening another acts
 * as a restart.
 */
using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Numerics;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Demos;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A player changes settings in the menu of the samples, and opens it again after a restart.</summary>
public sealed class SampleMenuTest : IDisposable
{
    enum Weather
    {
        Dry, Rain, Snow,
    }

    /// <summary>
    /// Field names become the labels that the tests look for: hasPeople is shown as "Has People".
    /// The attributes give the limits of the angle, tie the weather to hasPeople and keep secret
    /// out of the menu.
    /// </summary>
    sealed class Settings : AssetRecord
    {
        public int cars = 12;
        [Range(0f, 90f)] public float angle = 30;
        public bool hasPeople = true;
        [ShowIf(nameof(hasPeople))] public Weather weather = Weather.Rain;
        [HideInView] public int secret = 5;
    }

    /// <summary>
    /// xUnit makes a new instance for each case, so each has a folder of its own.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("streethaul-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_changed_setting_is_kept_until_it_is_reset()
    {
        using (var menu = Open(out var settings))
        {
            // The rows of a tab can be found only while it is open.
            Press(menu, "Second");
            Row<ConfigSliderValueUIItem>(menu, "Angle").slider.Value = 45.5f;
            Row<ConfigEnumValueUIItem>(menu, "Weather").dropDown.Value = (int)Weather.Snow;
            Assert.Equal((45.5f, Weather.Snow), (settings.angle, settings.weather));
            // Going back to the first tab lets the next menu start without the second one open.
            Press(menu, "First");
        }
        // Settings must also be loaded when their tab is never opened.
        using (var menu = Open(out var settings))
            Assert.Equal((45.5f, Weather.Snow, 12), (settings.angle, settings.weather, settings.cars));
        using (var menu = Open(out var settings))
        {
            Press(menu, "Second");
            Press(menu, "Put all back");
            Assert.Equal((30, Weather.Rain), (settings.angle, settings.weather));
        }
        // One more restart shows that the reset itself was saved, and not just applied to the open
        // menu.
        using (var menu = Open(out var settings))
            Assert.Equal((30, Weather.Rain), (settings.angle, settings.weather));
    }

    /// <summary>
    /// Numbers beyond the range of 0 to 90 end at its nearer limit. Of "1.2.3" the part before the
    /// second point counts, and "-" is no number, so the 30 from before stays.
    /// </summary>
    [Theory]
    [InlineData("99999", 90)]
    [InlineData("-5", 0)]
    [InlineData("1.2.3", 1.2f)]
    [InlineData("-", 30)]
    public void A_typed_setting_is_limited_and_then_shown_as_it_counts(string typed, float expected)
    {
        using var menu = Open(out var settings);
        Press(menu, "Second");
        var field = Row<ConfigSliderValueUIItem>(menu, "Angle").inputField;
        // The field must be pressed before it takes letters, and Enter ends the input. Its text is
        // then compared too, so "99999" has to turn into "90".
        field.Press();
        foreach (var letter in typed)
            menu.Input.Post(InputEvent.Typed(letter));
        menu.Hit(Key.Enter);
        Assert.Equal((expected, expected.ToString(CultureInfo.InvariantCulture)), (settings.angle, field.Text));
    }

    [Fact]
    public void A_gamepad_can_move_from_a_tab_to_its_settings()
    {
        using var menu = Open(out var settings);
        menu.Ui.Focus.Set(menu.FindAll<ToolbarButton>().Single(tab => tab.buttonText.Text == "Second").toggle);
        // South opens the tab and leads to its first row. Right then raises the cars from 12 to
        // 13, down goes to the angle, and left lowers that by a twentieth of its range: 30 - 90 /
        // 20 = 25.5.
        foreach (var button in (ReadOnlySpan<GamepadButton>)
        [
            GamepadButton.South,
            GamepadButton.DpadRight,
            GamepadButton.DpadDown,
            GamepadButton.DpadLeft
        ])
        {
            menu.Input.Post(InputEvent.ButtonDown(1, button));
            menu.Step(0.02f);
            menu.Input.Post(InputEvent.ButtonUp(1, button));
            // The menu gets a few steps to build rows and move the focus before the next button.
            for (var i = 0; i < 3; i++)
                menu.Step(0.02f);
        }
        Assert.Equal((13, 25.5f), (settings.cars, settings.angle));
        Assert.Empty(menu.LogLines.Errors);
    }

    [Fact]
    public void Only_rows_that_have_an_effect_are_shown()
    {
        using var menu = Open(out _);
        Press(menu, "Second");
        Assert.Equal(["Cars", "Angle", "Has People", "Weather"], Rows());
        // Turning this off must remove the weather, which has ShowIf on it. The hidden secret is
        // missing from both lists.
        Row<ConfigBoolValueUIItem>(menu, "Has People").toggle.Press();
        menu.Step(0.02f);
        Assert.Equal(["Cars", "Angle", "Has People"], Rows());

        string[] Rows() => [.. menu.FindAll<ConfigItemBase>().Select(NameOf)];
    }

    [Fact]
    public void Every_setting_has_a_plain_name()
    {
        using var host = new Host();
        var fields = MenuRecords.Of(host).Scenes.SelectMany(scene => scene.ConfigData.AllRecords()).SelectMany(MenuField.Of).ToArray();
        // Field names are turned into labels before the lookup, while enum members are looked up
        // just as they are written in the code.
        var names = fields.Select(field => field.Name.CamelToLabel())
            .Concat(fields.Where(field => field.Type.IsEnum).SelectMany(field => Enum.GetNames(field.Type)));
        Assert.DoesNotContain(names, name => !SettingNames.Has(name));
    }

    [Fact]
    public void Every_sample_is_described_without_being_cut()
    {
        using var host = new Host();
        SampleScenes.Define(host);
        Fonts.Load(host);
        VisibleWorld.Of(host).WindowSize = new Vector2(1280, 1600); // high enough for the whole list
        host.Load(SampleScenes.Menu);
        for (var i = 0; i < 3; i++)
            host.Step(0.02f);
        // Comparing texts instead of a count lets a failure show which labels are cut.
        Assert.Equal([], host.FindAll<Label>().Where(label => label.IsCut).Select(label => label.Text));
    }

    /// <summary>
    /// Text that can't be read as the saved form gives one warning. Text that can be read but has
    /// values out of place gives none: unknown entries, NaN, an undefined weather and the hidden
    /// field are passed over, and 1e9 is limited to 90.
    /// </summary>
    [Theory]
    [InlineData("{", 1)]
    [InlineData("null", 1)]
    [InlineData("""{"SelectedSceneIndex":"first"}""", 1)]
    [InlineData("""{"SelectedSceneIndex":99,"SelectedToolbarIndex":-4,"Params":{"values":[null,{}]}}""", 0)]
    [InlineData("""{"Params":{"values":[{"ConfigName":"second","ParamName":"angle","InitialValue":"30","Value":"NaN"}]}}""", 0)]
    [InlineData("""{"Params":{"values":[{"ConfigName":"second","ParamName":"weather","InitialValue":"Rain","Value":"17"}]}}""", 0)]
    [InlineData("""{"Params":{"values":[{"ConfigName":"second","ParamName":"secret","InitialValue":"5","Value":"6"}]}}""", 0)]
    [InlineData("""{"Params":{"values":[{"ConfigName":"second","ParamName":"angle","InitialValue":"30","Value":"1e9"}]}}""", 0, 90)]
    public void Faulty_saved_text_is_ignored(string saved, int warnings, float angle = 30)
    {
        using var menu = Open(out var settings, saved);
        Press(menu, "Second");
        Assert.Equal((angle, Weather.Rain, 5), (settings.angle, settings.weather, settings.secret));
        Assert.Equal(warnings, menu.LogLines.Of(LogLevel.Warning).Length);
        Assert.Empty(menu.LogLines.Errors);
    }

    /// <param name="saved">Text to load in place of the settings that were really saved.</param>
    Host Open(out Settings settings, string? saved = null)
    {
        var host = new Host();
        // The folder has to be set before the preferences are used, as they are kept in it.
        host.SetService(new PersistentFolder(folder));
        SampleScenes.Define(host);
        Fonts.Load(host);
        // The text is put in before the menu is loaded, which is when saved settings are applied.
        if (saved is not null)
            Preferences.Of(host)["PlayerMenuSettingsKey"] = saved;
        // The name is what saved values refer to as ConfigName. It must differ from that of the
        // other tab, because both records have the same fields.
        settings = new Settings { Name = "second" };
        var tabs = MenuRecords.Of(host).Scenes[0].ConfigData;
        tabs.Clear();
        tabs["First"] = new Settings { Name = "first" };
        tabs["Second"] = settings;
        host.Load(SampleScenes.Menu);
        for (var i = 0; i < 3; i++)
            host.Step(0.02f);
        return host;
    }

    /// <summary>
    /// Single throws if the row is missing or there are two, so a wrong name fails at once.
    /// </summary>
    static T Row<T>(Host menu, string name) where T : ConfigItemBase => menu.FindAll<T>().Single(row => NameOf(row) == name);

    static string NameOf(ConfigItemBase row) => row.Object.Child("Name")!.Get<Label>()!.Text;

    /// <summary>Presses the widget that has this text.</summary>
    static void Press(Host menu, string text)
    {
        var widget = menu.FindAll<Selectable>().Single(widget => widget.Object.Child("Text")?.Get<Label>()?.Text == text);
        // A widget that can't be used is not pressed, as for a real player, but the menu still
        // takes its step.
        if (widget.Interactable)
            widget.Press();
        menu.Step(0.02f);
    }
}
