using System.Collections;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Shows the selected sample: its name, its controls, its settings, and the button that starts it.</summary>
sealed class SamplePage : SceneComponent
{
    const float Gap = 24, Inset = 28, Head = 112, Foot = 84, TabsHeight = 48;

    Label title = null!, line = null!;
    Toggle keys = null!, sticks = null!;
    SceneObject settings = null!, reset = null!;
    bool wasOnSticks;

    public MainMenuSceneSelectionController Controller = null!;

    public Button Start { get; private set; } = null!;

    /// <param name="left">Position at which the list ends.</param>
    public static SamplePage Add(SceneObject root, float left)
    {
        var page = root.Filling("Page", left + Gap, Gap, Gap, Gap);
        page.Add<Image>(i =>
        {
            i.Color = Look.Page;
            i.Cut = Look.PanelCorner;
        });
        var title = page.Text("", 34, Anchor.TopLeft, Inset, 20, 440, 44, bold: true);
        var line = page.Text("", 18, Anchor.TopLeft, Inset, 64, 640, 26, Look.Quiet);
        var devices = new ToggleGroup();
        var keys = page.Toggle("Keys", "Mouse and keys", 0, Anchor.TopRight, Inset + 108, 24, 152, 38, devices, on: Look.Text, size: 16);
        var sticks = page.Toggle("Sticks", "Gamepad", 0, Anchor.TopRight, Inset, 24, 102, 38, devices, on: Look.Text, size: 16);

        var settings = page.Filling("Settings", Inset, Foot, Inset, Head);
        AddSettings(page, settings);
        var (reset, start) = AddFoot(page);
        return page.Add<SamplePage>(p =>
        {
            p.title = title;
            p.line = line;
            p.keys = keys;
            p.sticks = sticks;
            p.settings = settings;
            p.reset = reset.Object;
            p.Start = start;
        });
    }

    static void AddSettings(SceneObject page, SceneObject settings)
    {
        var tabs = settings.Box("Tabs", Anchor.TopLeft, 0, 0, 700, TabsHeight);
        tabs.Add<LayoutGroup>(l =>
        {
            l.Columns = 4;
            l.FitsHeight = false;
        });
        page.Add<MainMenuToolbarView>(v =>
        {
            v.toolbarPanel = tabs;
            v.toolbarButtonTemplate = SettingRows.Tab;
        });

        var window = settings.Filling("Window", top: TabsHeight);
        window.Add<Image>(i =>
        {
            i.Color = Look.Inner;
            i.Cut = Look.ButtonCorner;
        });
        window.Add<RectMask>();
        var rows = window.Filling("Rows");
        rows.Add<LayoutGroup>();
        var place = rows.Get<RectTransform>()!;
        place.AnchorMin = new(0, 1);
        place.Pivot = new(0, 1);
        window.Add<ScrollList>(l => l.Content = place);
        page.Add<MainMenuConfigView>(v =>
        {
            v.panel = rows;
            v.configSliderValueUIItemTemplate = SettingRows.Number;
            v.configBoolValueUIItem = SettingRows.Switch;
            v.configEnumValueUIItemTemplate = SettingRows.Choice;
        });
    }

    static (Button Reset, Button Start) AddFoot(SceneObject page)
    {
        var reset = page.Button("Reset", "Put all back", Icons.Back, Anchor.BottomLeft, Inset, 18, 190, 50);
        var start = page.Button("Start", "Start", Icons.Play, Anchor.BottomRight, Inset, 18, 230, 50, 24, isMain: true);
        start.ShortcutButton = GamepadButton.Menu;
        start.Object.Text("", 15, Anchor.Right, 14, 0, 50, 20, Look.Dark, bold: true, align: Anchor.Right, name: "Key")
            .Object.Add<KeyHint>(h => h.Button = "Menu");
        page.Add<MainMenuBottomView>(v =>
        {
            v.resetButton = reset;
            v.resetText = reset.Caption();
            v.loadSceneButton = start;
        });
        return (reset, start);
    }

    protected override void Wake()
    {
        wasOnSticks = Controller.IsMobile;
        (wasOnSticks ? sticks : keys).SetWithoutEvent(true);
        sticks.Changed += Controller.SwitchMobileConfigs;
        // A clicked tab or reset button can't be pressed again at once, so it loses the focus. Without a new focus, a gamepad would start
        // again at the list of samples.
        Get<MainMenuToolbarView>()!.OnToolbarButtonClicked += _ => StartRoutine(FocusRows());
        Get<MainMenuBottomView>()!.OnResetClicked += () => StartRoutine(FocusRows());
    }

    /// <summary>
    /// Switches to the settings of the device that the player uses now. With the settings for keys, a gamepad couldn't shoot.
    /// </summary>
    protected override void EachFrame()
    {
        if (wasOnSticks == Host.Input.IsOnSticks)
            return;
        wasOnSticks = !wasOnSticks;
        (wasOnSticks ? sticks : keys).IsOn = true;
    }

    /// <summary>Moves the focus to the first setting. It waits for the next frame, because the new rows exist only then.</summary>
    IEnumerator FocusRows()
    {
        yield return null;
        if (Get<MainMenuConfigView>()!.panel.GetInChildren<Selectable>().FirstOrDefault(static widget => widget.IsNavigable) is { } first)
            Host.Ui.Focus.Set(first);
    }

    public void Show(string scene)
    {
        var text = SampleText.Of(scene);
        title.Text = text.Title;
        line.Text = text.Line;
        var hasSettings = Controller.SelectedScene is { ConfigData.Count: > 0 };
        settings.SetActive(hasSettings);
        reset.SetActive(hasSettings);

        // Without settings, the page is only as high as its texts, so that the picture above it is visible. The button to start stays where
        // it is.
        var page = Get<RectTransform>()!;
        page.AnchorMax.Y = hasSettings ? 1 : 0;
        page.SizeDelta.Y = hasSettings ? -2 * Gap : Head + Foot;
        page.AnchoredPosition.Y = hasSettings ? 0 : Gap + page.SizeDelta.Y / 2;
    }
}
