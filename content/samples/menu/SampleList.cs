using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>The list of samples. It works like a drop-down that is always open.</summary>
sealed class SampleList : SceneComponent
{
    const float RowHeight = 62, Inset = 20, Top = 124, Bottom = 84;

    Toggle[] rows = [];
    Dropdown dropdown = null!;
    ScrollList list = null!;
    int shown = -1;

    /// <summary>Shows the details of the selected sample.</summary>
    public SamplePage Page = null!;

    public static SampleList Add(SceneObject root, float width, IReadOnlyList<LoadSceneDataConfig> samples)
    {
        var column = root.Panel("Column", Anchor.TopLeft, 0, 0, width, 0, Look.Page, cut: 0).StretchDownTo(0);
        column.Text("STREETHAUL", 18, Anchor.TopLeft, Inset + 8, 24, 300, 24, Look.Accent, bold: true);
        column.Text("Samples", 40, Anchor.TopLeft, Inset + 8, 46, 300, 50, bold: true);

        var window = column.Filling("Window", 0, Bottom, 0, Top);
        window.Add<Image>(i => i.Color = Color.Clear);
        window.Add<RectMask>();
        var content = window.Box("Rows", Anchor.TopLeft, Inset, 0, width - 2 * Inset, samples.Count * RowHeight);
        var list = window.Add<ScrollList>(l => l.Content = content.Get<RectTransform>());
        var group = new ToggleGroup();
        Toggle[] rows = [.. samples.Select((sample, i) => AddRow(content, SampleText.Of(sample.SceneName), i, group))];

        var title = column.Button("Title", "Title screen", Icons.Home, Anchor.BottomLeft, Inset, 20, width - 2 * Inset, 48);
        // Samples end with Esc too, and whoever presses it twice would leave the menu by accident.
        title.GoesBack = title.GoesBackOnlyWithFocus = true;
        title.Clicked += () => WayBack.LeaveForTitle(root.Scene.Host, SampleScenes.Menu, "Back to the samples");

        // This drop-down only stores the selection. The player uses the rows instead.
        var dropdown = column.Filling("Choice").Add<Dropdown>(d =>
        {
            d.Interactable = false;
            d.IsNavigable = false;
        });
        column.Add<MainMenuSceneSelectionView>(v => v.dropdown = dropdown);
        return column.Add<SampleList>(l =>
        {
            l.rows = rows;
            l.dropdown = dropdown;
            l.list = list;
        });
    }

    static Toggle AddRow(SceneObject content, SampleText text, int index, ToggleGroup group)
    {
        var width = content.Get<RectTransform>()!.SizeDelta.X;
        var row = content.Panel(text.Title, Anchor.TopLeft, 0, index * RowHeight, width, RowHeight - 6, Look.Button, Look.ButtonCorner);
        var icon = row.Icon(text.Icon, Anchor.Left, 14, 0, 28, Look.Accent);
        var title = row.Text(text.Title, 19, Anchor.TopLeft, 56, 6, width - 64, 25, bold: true);
        var line = row.Text(text.Line, 14, Anchor.TopLeft, 56, 30, width - 60, 20, Look.Quiet);
        return row.Add<Toggle>(t =>
        {
            t.Group = group;
            t.Display = isOn =>
            {
                row.Get<Image>()!.Color = isOn ? Look.Accent : Look.Button;
                (icon.Color, title.Color, line.Color) = isOn ? (Look.Dark, Look.Dark, Look.Dark) : (Look.Accent, Look.Text, Look.Quiet);
            };
        });
    }

    protected override void Wake()
    {
        for (var i = 0; i < rows.Length; i++)
        {
            var index = i;
            rows[i].Changed += isOn =>
            {
                if (isOn)
                    dropdown.Value = index;
            };
            rows[i].PressedAgain += StartByKeys;
        }
    }

    /// <summary>Enter on the selected sample starts it. A click doesn't, since a mouse reaches the button for this as easily.</summary>
    void StartByKeys()
    {
        if (Host.Ui.Focus.IsShown)
            Page.Start.Press();
    }

    protected override void EachFrame()
    {
        if (shown == dropdown.Value || dropdown.Value < 0 || dropdown.Value >= rows.Length)
            return;
        var isFirst = shown < 0;
        shown = dropdown.Value;
        rows[shown].SetWithoutEvent(true);
        if (isFirst)
        {
            list.Show(rows[shown].Rect);
            Host.Ui.Focus.Set(rows[shown]);
        }
        Page.Show(dropdown.Options[shown]);
    }
}
