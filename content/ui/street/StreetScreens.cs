/*
 * Creates one object in the scene that holds both the display for driving and the pause menu. Add
 * builds the display first, lets Menu build the other half, and gives the parts to a
 * FreeDriveScreens component. Display and menu are separate branches, each with its own
 * CanvasGroup, so they can be shown independently.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The speedometer and the pause menu of the street scene.</summary>
static class StreetScreens
{
    public static void Add(Scene scene)
    {
        var o = scene.Create("Street screens");
        o.Add<RectTransform>().Fill();
        var display = o.Filling("Display");
        var (_, ring, speed) = SpeedometerPanel.Add(display);
        var pause = display.IconButton("Pause", Icons.Pause, Anchor.TopRight, 16, 16, 44, 44, "Esc", "Menu");
        pause.IsNavigable = false;
        pause.ShortcutKey = Key.Escape;
        pause.ShortcutButton = GamepadButton.Menu;
        var menu = Menu(o, out var resume, out var quit);
        o.Add<FreeDriveScreens>(t =>
        {
            t.menu = menu;
            t.buttonPause = pause;
            t.buttonResume = resume;
            t.buttonQuit = quit;
            t.textSpeed = speed;
            t.imageSpeed = ring;
            t.display = display.Add<CanvasGroup>();
        });
    }

    /// <summary>
    /// Returns the group for the whole menu, including the controls panel beside the column. The
    /// buttons come back as out parameters.
    /// </summary>
    static CanvasGroup Menu(SceneObject o, out Button resume, out Button quit)
    {
        var menu = o.Filling("Menu");
        menu.Backdrop();
        var column = menu.Panel("Column", Anchor.TopLeft, 0, 0, 400, 0, cut: 0).StretchDownTo(0);
        column.Text("Paused", 44, Anchor.TopLeft, 40, 64, 320, 54, bold: true);
        column.Text("A drive round the block.", 19, Anchor.TopLeft, 40, 116, 320, 26, Look.Quiet);
        resume = column.Button("Resume", "Resume", Icons.Play, Anchor.TopLeft, 40, 176, 320, 56, 22, isMain: true);
        resume.HasFirstFocus = true;
        // These are the same shortcuts as on the pause button, so one key serves for both opening
        // and closing the menu.
        resume.ShortcutKey = Key.Escape;
        resume.ShortcutButton = GamepadButton.Menu;
        quit = column.Button("Quit", "Quit game", Icons.Leave, Anchor.TopLeft, 40, 244, 320, 56);
        ControlsPanel.Add(menu);
        return menu.Add<CanvasGroup>();
    }
}
