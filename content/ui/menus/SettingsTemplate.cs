/*
 * Builds the settings screen: a backdrop and one centred panel with quality toggles, volume
 * sliders, choice buttons and a bottom row of buttons. Fill creates the objects from top to
 * bottom, then hands them to UISettings through UISettingsRefs; it attaches no click handlers
 * itself. MachineRows gathers its sliders and buttons in a component of their own, which goes into
 * the same refs. Positions are fixed numbers within the 760 by 612 panel, so moving one row means
 * checking its neighbours.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

static class SettingsTemplate
{
    /// <summary>
    /// Controls + ControlWidth = 724, which leaves the same margin of 36 at the right of the panel
    /// as Left does at the left.
    /// </summary>
    const float Left = 36, Controls = 260, ControlWidth = 464;

    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        o.Backdrop();
        var panel = o.Panel("Panel", Anchor.Middle, 0, 0, 760, 612);
        panel.Text("Settings", 36, Anchor.TopLeft, Left, 24, 400, 44, bold: true);
        var chat = panel.IconButton("Chat", Icons.Chat, Anchor.TopRight, 88, 24, 48, 48);
        var form = panel.IconButton("Form", Icons.Form, Anchor.TopRight, 32, 24, 48, 48);
        panel.Text("Graphics quality", 20, Anchor.TopLeft, Left, 84, 400, 28, Look.Quiet);
        var group = new ToggleGroup();
        // Toggles are 165 wide and start 173 apart, so the gap is 8 and the fourth ends at 36 +
        // 519 + 165 = 720. ToArray runs the lambda once per name; an open query would create new
        // toggles whenever it was read.
        var levels = GraphicsSettings.LevelNames.Select((name, i) =>
            panel.Toggle(name, name, 0, Anchor.TopLeft, Left + 173 * i, 116, 165, 52, group, on: Look.Text)).ToArray();
        var machine = MachineRows(panel);
        var back = panel.Button("Back", "Back", Icons.Back, Anchor.TopLeft, Left, 524, 223, 56, isMain: true);
        back.HasFirstFocus = true;
        back.GoesBack = true;
        var title = panel.Button("Title", "Title screen", Icons.Home, Anchor.TopLeft, Left + 231, 524, 223, 56);
        var quit = panel.Button("Quit", "Quit game", Icons.Leave, Anchor.TopLeft, Left + 462, 524, 223, 56);
        // In a drive, there is no button for the title screen, so the text can take its place.
        var quitting = panel.Text(
            "If you quit now, the job\nbegins anew next time",
            16,
            Anchor.TopLeft,
            Left + 231, 524,
            215, 56,
            Look.Quiet,
            align: Anchor.Right);
        o.Screen<UISettings, UISettingsRefs>(r =>
        {
            r.buttonBack = back;
            r.buttonTitleScreen = title;
            r.buttonExitGame = quit;
            r.textQuit = quitting;
            r.buttonLinkToChat = chat;
            r.buttonLinkToForm = form;
            r.toggleGroupQuality = group;
            r.machine = machine;
            // The toggles are told apart only by position, so LevelNames has to run from lowest to
            // highest and hold at least four names.
            r.toggleLowest = levels[0];
            r.toggleLow = levels[1];
            r.toggleMedium = levels[2];
            r.toggleHigh = levels[3];
            r.tmp_textLowest = levels[0].Caption();
            r.tmp_textLow = levels[1].Caption();
            r.tmp_textMedium = levels[2].Caption();
            r.tmp_textHigh = levels[3].Caption();
        });
    }

    static MachineSettingsRows MachineRows(SceneObject panel)
    {
        Slider Volume(string name, float y)
        {
            Name(panel, name, y, 44);
            return panel.Slider(name, Anchor.TopLeft, Controls, y, ControlWidth, 44);
        }
        // The button starts with an empty caption, whose label is passed on below. A title changes
        // only the text beside the button: the map's button is still named "City".
        Button Choice(string name, float y, string? title = null)
        {
            Name(panel, title ?? name, y, 44);
            return panel.Button(name, "", 0, Anchor.TopLeft, Controls, y, ControlWidth, 44);
        }
        var master = Volume("Master volume", 186);
        var music = Volume("Music volume", 230);
        var window = Choice("Display", 286);
        var pedals = Choice("On-screen pedals", 338);
        var gearbox = Choice("Gearbox", 390);
        var map = Choice("City", 442, "City of the next job");
        return panel.Add<MachineSettingsRows>(r =>
        {
            r.sliderMasterVolume = master;
            r.sliderMusicVolume = music;
            r.buttonWindow = window;
            r.buttonPedals = pedals;
            r.buttonGearbox = gearbox;
            r.buttonMap = map;
            r.textWindow = window.Caption();
            r.textPedals = pedals.Caption();
            r.textGearbox = gearbox.Caption();
            r.textMap = map.Caption();
        });
    }

    static void Name(SceneObject panel, string name, float y, float height) => panel.Text(name, 20, Anchor.TopLeft, Left, y, 210, height);
}
