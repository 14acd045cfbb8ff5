namespace Streethaul.Content.Samples;

/// <summary>The panel on the right, with the settings of what is selected.</summary>
sealed class SettingsPanel
{
    const float Width = 330, Top = 68, Bottom = 112, Inset = 8;

    readonly SceneObject panel, rows;
    readonly HashSet<string> open = [];
    readonly RoadEditor editor;
    (int Revision, string Selected)? shown;

    public SettingsPanel(SceneObject screen, RoadEditor editor)
    {
        this.editor = editor;
        panel = screen.Panel("Settings", Anchor.TopRight, 14, Top, Width, 0, Look.Panel);
        var window = panel.Filling("Window", 0, Inset, 0, Inset);
        window.Add<Image>(i => i.Color = Color.Clear);
        window.Add<RectMask>();
        rows = window.Box("Rows", Anchor.TopLeft, 0, 0, Width, 0);
        rows.Add<LayoutGroup>();
        window.Add<ScrollList>(l => l.Content = rows.Get<RectTransform>());
        panel.SetActive(false);
    }

    /// <summary>Creates the rows again if the selection has changed, or if its parts were created again.</summary>
    public void Refresh()
    {
        Fit();
        var now = (editor.Revision, $"{editor.Tool.Keys} {string.Join(' ', editor.Selection.Names)}");
        if (shown == now)
            return;
        shown = now;
        foreach (var row in rows.Transform.Children.ToArray())
            row.Object.DestroyNow();
        var settings = editor.Tool.Settings;
        panel.SetActive(settings.Count > 0);
        foreach (var part in settings)
            Add(part);
        // The Tab key is used by the tools, so it mustn't move the focus here.
        foreach (var widget in rows.GetInChildren<Selectable>(includeInactive: true))
            widget.IsNavigable = false;
    }

    /// <summary>Makes the panel only as high as its rows, so that the ground below it can be seen and clicked.</summary>
    void Fit()
    {
        var place = panel.Get<RectTransform>()!;
        var room = place.Parent!.Size.Y - Top - Bottom;
        place.SizeDelta = place.SizeDelta with { Y = MathF.Min(rows.Get<RectTransform>()!.Size.Y + 2 * Inset, room) };
    }

    void Add(ToolSettings part)
    {
        var group = new ObjectRows(rows, Width, open, part.Changed, () => shown = null);
        group.AddTitle(part.Title);
        group.Add(part.Target);
    }
}
