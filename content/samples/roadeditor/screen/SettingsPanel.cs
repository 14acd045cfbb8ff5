namespace Streethaul.Content.Samples;

/// <summary>
/// The panel with the settings of what is selected. It is only a title until the user opens it. It lies on the side of the screen where
/// the selected part isn't, and disappears while something is dragged.
/// </summary>
sealed class SettingsPanel
{
    const float Width = 390, Edge = 14, Top = 68, Bottom = 112, Inset = 8, TitleHeight = 32;

    readonly SceneObject panel, window, rows;
    readonly Button title;
    readonly HashSet<string> open = [];
    readonly RoadEditor editor;
    readonly Camera camera;
    (int Revision, string Selected)? shown;
    string selected = "";
    EditorTool? tool;
    bool isOpen;

    /// <summary>Whether the panel lies next to the tools, and not at the right edge.</summary>
    public bool IsLeft { get; private set; }

    public SettingsPanel(SceneObject screen, RoadEditor editor, Camera camera)
    {
        this.editor = editor;
        this.camera = camera;
        panel = screen.Panel("Settings", Anchor.TopRight, Edge, Top, Width, 0, Look.Panel);
        title = panel.Button("Open", "", 0, Anchor.TopLeft, Inset, Inset, Width - 2 * Inset, TitleHeight, 16);
        title.IsNavigable = false;
        title.Clicked += () =>
        {
            isOpen = !isOpen;
            shown = null;
        };
        window = panel.Filling("Window", 0, Inset, 0, TitleHeight + 2 * Inset);
        window.Add<Image>(i => i.Color = Color.Clear);
        window.Add<RectMask>();
        rows = window.Box("Rows", Anchor.TopLeft, 0, 0, Width, 0);
        rows.Add<LayoutGroup>();
        window.Add<ScrollList>(l => l.Content = rows.Get<RectTransform>());
        panel.SetActive(false);
    }

    /// <summary>
    /// Called in each frame. Creates the rows again if they have to show something else, or if the selected part was created again.
    /// </summary>
    public void Refresh(bool isDragging)
    {
        var settings = editor.Tool.Settings;
        var wasShown = panel.IsActive;
        panel.SetActive(settings.Count > 0 && !isDragging);
        if (!panel.IsActive)
            return;
        if (!wasShown)
            KeepClear();
        Fit();
        var now = (editor.Revision, $"{editor.Tool.Name} {string.Join(' ', editor.Selection.Names)} {settings.Count}");
        if (shown == now)
            return;
        shown = now;
        isOpen &= tool == editor.Tool;
        tool = editor.Tool;
        if (selected != now.Item2)
        {
            selected = now.Item2;
            rows.Get<RectTransform>()!.AnchoredPosition = default;
            KeepClear();
        }
        title.Caption().Text = $"{settings[0].Title}: settings {(isOpen ? "–" : "+")}";
        Fill(isOpen ? settings : []);
    }

    void Fill(IReadOnlyList<ToolSettings> settings)
    {
        foreach (var row in rows.Transform.Children.ToArray())
            row.Object.DestroyNow();
        foreach (var part in settings)
            Add(part);
        // The Tab key is used by the tools, so it mustn't move the focus here.
        foreach (var widget in rows.GetInChildren<Selectable>(includeInactive: true))
            widget.IsNavigable = false;
    }

    /// <summary>Makes the panel only as high as its rows, so that the ground below it can be seen and clicked.</summary>
    void Fit()
    {
        window.SetActive(isOpen);
        var place = panel.Get<RectTransform>()!;
        var room = place.Parent!.Size.Y - Top - Bottom;
        var height = TitleHeight + 2 * Inset + (isOpen ? rows.Get<RectTransform>()!.Size.Y + Inset : 0);
        place.SizeDelta = place.SizeDelta with { Y = MathF.Min(height, room) };
    }

    /// <summary>Moves the panel to the left side, next to the tools, if it covers less there of what the user works on.</summary>
    void KeepClear()
    {
        const float left = ToolPanel.Width + 2 * Edge;
        var scale = panel.Scene.Host.Ui.Scale;
        var room = panel.Get<RectTransform>()!.Parent!.Size.X;
        float[] places = [.. editor.Tool.PlacesInWork.Select(place => camera.WorldToScreen(place).X / scale)];
        IsLeft = places.Count(x => x > room - Width - 4 * Edge) > places.Count(static x => x < left + Width + 3 * Edge);
        panel.Get<RectTransform>()!.Place(IsLeft ? Anchor.TopLeft : Anchor.TopRight, IsLeft ? left : Edge, Top, Width, 0);
    }

    void Add(ToolSettings part)
    {
        var revision = editor.Revision;
        var group = new ObjectRows(rows, Width, open, () => Change(part, revision), () => shown = null);
        group.AddTitle(part.Title);
        group.Add(part.Target);
    }

    /// <summary>
    /// Each change of a setting is a step of its own. It has no effect if the part has been created again since its row was, for example
    /// while a list of choices was open.
    /// </summary>
    void Change(ToolSettings part, int revision)
    {
        shown = null;
        if (revision != editor.Revision)
            return;
        SettingLimits.Apply(part.Target);
        if (editor.Try(part.Changed))
            editor.ApplyChanges();
    }
}
