/*
 * Builds the interface of the road builder in code and hands its parts to the components that run
 * it. Add has to come first: it makes the root with one part for building and one for sending, and
 * AddHelp and AddTileHelp then read the canvases and panels that it has stored. The traffic
 * buttons and the tutorial only need an object to hang on. The small components at the end compare
 * state in each frame and adapt names, colours and visibility to it.
 */
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// The screen of the road builder. The tiles are at the bottom, and the buttons for the modes and the traffic at the top.
/// </summary>
static class TileEditorScreen
{
    /// <summary>Distance from the lower edge, above the line that explains the keys.</summary>
    const float Bottom = 76;
    const float NameHeight = 36; // of the panel above the tiles that names them
    const float Element = 74, Gap = 6, MostTypes = 9, PageWidth = 84, PageHeight = 34;

    /// <summary>
    /// Nothing here listens to the start button, so the caller has to connect its click.
    /// </summary>
    public static TileGameMobileUI Add(Scene scene, TileGameMobileInput touch, TileGridViewIconData icons, out Button start)
    {
        var root = scene.Create("Screen");
        root.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        var building = root.Filling("Building");
        var sending = root.Filling("Sending");
        // Both parts use the lower edge of the screen, so only the one for building is visible at
        // first.
        sending.SetActive(false);

        // The width is 9 * (74 + 6) + 84 + 120 = 924. The tiles take the stretch from 104 to 824,
        // and the "Remove" button begins at 924 - 10 - 80 = 834. Whoever changes one of these
        // sizes has to check the others.
        var palette = building.Panel("Palette", Anchor.Bottom, 0, Bottom, MostTypes * (Element + Gap) + PageWidth + 120, Element + 2 * 8);
        AddTouchButtons(building, touch);
        start = AddStartButton(sending);
        return root.Add<TileGameMobileUI>(ui =>
        {
            ui.gameplayCanvas = building;
            ui.controlCanvas = sending;
            ui.mobileInput = touch;
            ui.pagePanel = AddPages(palette);
            ui.tileGridView = AddTiles(palette, icons);
            ui.modePanel = AddRemoveButton(palette);
            ui.gameModePanel = AddModes(root);
        });
    }

    static PagePanel AddPages(SceneObject palette)
    {
        // Two pages with a gap are 2 * 34 + 6 = 74 high, exactly as high as a tile beside them.
        var column = palette.Box("Pages", Anchor.Left, 10, 0, PageWidth, 2 * PageHeight + Gap);
        column.Add<LayoutGroup>(l => l.Spacing = new(0, Gap));
        return column.Add<PagePanel>(p =>
        {
            p.pageParent = column.Transform;
            p.pageTemplate = new("Page", o =>
            {
                // The text stays empty here, because PageName writes it in its first frame, when
                // the page's number is known.
                var view = AddView(o, PageWidth, PageHeight, "");
                o.Add<PageName>(n => n.View = view);
            });
        });
    }

    static TileGridView AddTiles(SceneObject palette, TileGridViewIconData icons)
    {
        var row = palette.Box("Tiles", Anchor.TopLeft, PageWidth + 20, 8, MostTypes * (Element + Gap), Element);
        row.Add<LayoutGroup>(l =>
        {
            l.Columns = 12;
            l.Spacing = new(Gap, Gap);
        });
        return row.Add<TileGridView>(v =>
        {
            v.gridParent = row.Transform;
            v.tileGridViewIconData = icons;
            v.elementTemplate = new("Tile", o =>
            {
                // The list starts 74 + 36 + 28 = 138 above the tile's lower edge. That edge is 84
                // above the screen's, so the list begins at 222 and leaves the panel free that
                // names the tiles, which reaches from 174 to 210.
                var popup = o.Box("Variants", Anchor.BottomLeft, 0, Element + NameHeight + 28, Element, 100);
                popup.Add<LayoutGroup>(l => l.Spacing = new(0, Gap));
                popup.SetActive(false);
                AddTile<TileGridViewElement>(o, e =>
                {
                    e.variantPopupPanel = popup.Transform;
                    e.openPopupButton = AddPopupButton(o);
                });
            });
            // Variants get no list and no "More" button of their own, so nothing is passed to set.
            v.variantTemplate = new("Variant", o => AddTile<PreviewTileGridViewElement>(o));
        });
    }

    /// <summary>Adds a button that shows the other tiles of the same type.</summary>
    static Button AddPopupButton(SceneObject tile)
    {
        var more = tile.Button("More", "…", 0, Anchor.TopRight, 2, 2, 24, 20, size: 16);
        more.IsNavigable = false;
        return more;
    }

    /// <summary>
    /// Face and icon are made before the component, which keeps references to both. The caller's
    /// set runs last, when the common fields are filled, and adds what only its own type of element
    /// has.
    /// </summary>
    static void AddTile<T>(SceneObject o, Action<T>? set = null) where T : TileGridViewBase<T>, new()
    {
        var face = AddFace(o, Element, Element);
        // The icon covers most of the tile, so it leaves the pointer to the button behind it.
        var icon = o.Box("Icon", Anchor.Middle, 0, 0, Element - 8, Element - 8).Add<Image>(i => i.CatchesPointer = false);
        o.Add<T>(e =>
        {
            e.button = face;
            e.icon = icon;
            e.normalColor = Look.Button;
            e.selectedColor = Look.Accent;
            set?.Invoke(e);
        });
        icon.Transform.SiblingIndex = 0; // below the button for other variants
    }

    static ModePanel AddRemoveButton(SceneObject palette)
    {
        var remove = palette.Button("Remove", "Remove", 0, Anchor.Right, 10, 0, 80, Element, size: 16);
        remove.IsNavigable = false;
        // TileHelp gives this button the accent colour while tiles are being removed, so its text
        // has to follow.
        AddInk(remove.Object, remove.Caption());
        return palette.Add<ModePanel>(m => m.removeButton = remove);
    }

    static GameModePanel AddModes(SceneObject root)
    {
        var panel = root.Panel("Modes", Anchor.TopLeft, 14, 14, 3 * 116 + 10, 46);
        // Buttons of 110 stand 116 apart, at 8, 124 and 240. The last one ends at 350 in a panel
        // that is 3 * 116 + 10 = 358 wide, which leaves 8 on both sides.
        PageButtonView Mode(int place, string text) => AddView(panel.Box(text, Anchor.Left, 8 + place * 116, 0, 110, 32), 110, 32, text);
        return panel.Add<GameModePanel>(m =>
        {
            m.tileModeButton = Mode(0, "Build");
            m.pedestrianModeButton = Mode(1, "Send people");
            m.trafficModeButton = Mode(2, "Send cars");
        });
    }

    /// <param name="keys">The line that explains the keys.</param>
    public static void AddHelp(TileGameUI screen, TileGameManager game, KeyHint keys)
    {
        var panel = screen.controlCanvas.Panel("Help", Anchor.Bottom, 0, Bottom, 740, 40);
        // People and roads behind the help must stay clickable.
        panel.Get<Image>()!.CatchesPointer = false;
        var text = panel.Filling("Text").Write("", 17, null, false, Anchor.Middle);
        screen.Object.Add<SendingHelp>(h =>
        {
            h.Game = game;
            h.Modes = screen.gameModePanel;
            h.Text = text;
            h.Keys = keys;
        });
    }

    public static void AddTileHelp(TileGameUI screen, TileGameManager game)
    {
        // The panel begins at 76 + 74 + 24 = 174, which is 8 above the palette, whose upper edge
        // is at 76 + 90 = 166.
        var panel = screen.gameplayCanvas.Panel("Tile", Anchor.Bottom, 0, Bottom + Element + 24, 680, NameHeight);
        panel.Get<Image>()!.CatchesPointer = false;
        var text = panel.Filling("Text").Write("", 16, null, false, Anchor.Middle);
        // The component belongs to the screen and not to the panel, because it switches the panel
        // off whenever there is nothing to say, and on again later.
        screen.Object.Add<TileHelp>(h =>
        {
            h.Game = game;
            h.View = screen.tileGridView;
            h.RemoveButton = screen.modePanel.removeButton;
            h.Panel = panel;
            h.Text = text;
        });
    }

    /// <summary>Adds a button that starts all cars and people who have got a route.</summary>
    static Button AddStartButton(SceneObject sending)
    {
        // The button begins at 76 + 52 = 128, which is 12 above the help for sending, whose panel
        // reaches from 76 to 116.
        var start = sending.Button("Start", "Set off", 0, Anchor.Bottom, 0, Bottom + 52, 180, 50, isMain: true);
        start.IsNavigable = false;
        return start;
    }

    /// <summary>
    /// The caller's set has to supply Placer, Grid, Chunk and Town, without which the town can't be
    /// started over. The two buttons are filled in here.
    /// </summary>
    public static TrafficButtons AddTrafficButtons(SceneObject screen, Action<TrafficButtons> set)
    {
        var panel = screen.Panel("Traffic", Anchor.TopRight, 14, 14, 2 * 146 + 10, 46);
        Button Add(int place, string text)
        {
            var button = panel.Button(text, text, 0, Anchor.Left, 8 + place * 146, 0, 140, 32, size: 16);
            button.IsNavigable = false;
            return button;
        }
        return panel.Add<TrafficButtons>(t =>
        {
            // The caption is the constant that SwitchTraffic writes back when traffic resumes, so
            // both stay the same.
            t.PauseButton = Add(0, TrafficButtons.Pause);
            t.RestartButton = Add(1, "Start over");
            set(t);
        });
    }

    /// <summary>Adds five lines of help for new players. Returns their panel.</summary>
    public static RectTransform AddTutorial(SceneObject screen)
    {
        // Index of the line that names keys. It has to move along if the lines are put in another
        // order, since only that line gets a text for gamepads.
        const int KeysLine = 2;
        string[] lines =
        [
            "Choose a tile below and click on the lawn.",
            "The tile and its neighbours join by themselves.",
            "R turns a tile, Esc lets go of it.",
            "Cars and people use every new road at once.",
            "At the top you can send them somewhere.",
        ];
        var panel = screen.Panel("Tutorial", Anchor.Right, 14, 40, 420, 250);
        // The lines start at 18, 50, 82, 114 and 146, and the last one ends at 172. The button's
        // upper edge is at 250 - 16 - 46 = 188, so a sixth line would need a higher panel.
        for (var i = 0; i < lines.Length; i++)
        {
            var line = panel.Text(lines[i], 19, Anchor.Top, 0, 18 + i * 32, 400, 26, align: Anchor.Middle);
            if (i == KeysLine)
                line.Object.Add<KeyHint>(h =>
                {
                    h.Key = line.Text;
                    h.Button = "X turns a tile, B lets go of it.";
                });
        }
        var close = panel.Button("Close", "Let me build", 0, Anchor.Bottom, 0, 16, 200, 46, isMain: true);
        close.ShortcutKey = Key.Enter;
        close.ShortcutButton = GamepadButton.South;
        close.IsNavigable = false;
        panel.SetActive(false);
        screen.Add<Tutorial>(t =>
        {
            t.tutorialCanvas = panel;
            t.closeButton = close;
        });
        return panel.Get<RectTransform>()!;
    }

    /// <summary>Adds buttons that replace keys. They are only shown while the player uses a touch screen or a gamepad.</summary>
    static void AddTouchButtons(SceneObject building, TileGameMobileInput touch)
    {
        var group = building.Box("Touch buttons", Anchor.BottomRight, 14, Bottom, 120, 3 * 56);
        // Places count from the bottom: the buttons sit 0, 56 and 112 above the corner of the
        // group, with 8 between them. The uppermost one is the main button.
        Button Add(int place, string text)
        {
            var button = group.Button(text, text, 0, Anchor.BottomRight, 0, place * 56, 110, 48, size: 18, isMain: place == 2);
            button.IsNavigable = false;
            return button;
        }
        touch.unselectButton = Add(0, "Let go");
        touch.rotateButton = Add(1, "Turn");
        touch.actionButton = Add(2, "Put down");
        building.Add<ShownWithoutKeyboard>(s => s.Group = group);
    }

    static PageButtonView AddView(SceneObject o, float width, float height, string text)
    {
        var face = AddFace(o, width, height);
        var label = o.Filling("Text").Write(text, 16, null, true, Anchor.Middle);
        AddInk(o, label);
        return o.Add<PageButtonView>(v =>
        {
            v.button = face;
            v.indexText = label;
            v.normalColor = Look.Button;
            v.selectedColor = Look.Accent;
        });
    }

    /// <summary>
    /// The button must already have its Image, because the face is looked up here.
    /// </summary>
    static void AddInk(SceneObject button, Label text) => button.Add<InkOnFace>(i =>
    {
        i.Face = button.Get<Image>()!;
        i.Text = text;
    });

    static Button AddFace(SceneObject o, float width, float height)
    {
        // Some objects come with a RectTransform, such as the boxes for the modes, so one is only
        // added where none is found.
        var rect = o.Get<RectTransform>() ?? o.Add<RectTransform>();
        rect.SizeDelta = new(width, height);
        o.Add<Image>(i =>
        {
            i.Color = Look.Button;
            i.Cut = Look.ButtonCorner;
        });
        return o.Add<Button>(b => b.IsNavigable = false);
    }
}

/// <summary>Shows the name of a page instead of its number, and marks the open page.</summary>
sealed class PageName : SceneComponent
{
    public PageButtonView View = null!;

    TileFactoryBase tiles = null!;

    protected override void FirstFrame()
    {
        // View.Page has to be set by now and must be a valid index of the names.
        View.indexText!.Text = TilePages.Names[View.Page];
        // Single throws unless there is exactly one tile factory.
        tiles = Host.FindAll<TileFactoryBase>().Single();
    }

    protected override void EachFrame() => Get<Image>()!.Color = tiles.SelectedPage == View.Page ? Look.Accent : Look.Button;
}

/// <summary>Makes a button's text dark when its background turns yellow, so that it stays readable.</summary>
sealed class InkOnFace : SceneComponent
{
    public Image Face = null!;
    public Label Text = null!;

    /// <summary>
    /// Done late in the frame, so that a colour that PageName has set in EachFrame counts at once.
    /// </summary>
    protected override void LateFrame() => Text.Color = Face.Color == Look.Accent ? Look.Dark : Look.Text;
}

/// <summary>
/// Sits on the parent of the group that it shows and hides, so that hiding the group doesn't switch
/// this component off as well.
/// </summary>
sealed class ShownWithoutKeyboard : SceneComponent
{
    public SceneObject Group = null!;

    protected override void EachFrame() => Group.SetActive(Host.Input.LastUsed is InputDeviceKind.Touch or InputDeviceKind.Gamepad);
}
