/*
 * Builds two input widgets from the parts in Widgets. Dropdown adds the closed button and hands
 * OpenList to its component as the Open callback. OpenList then creates a separate root object
 * over the whole window, with the rows in a panel on it. That root lasts only while the list is
 * open: choosing a row or pressing beside the list destroys it and returns the focus to the
 * dropdown.
 */
namespace Streethaul.Content;

/// <summary>Widgets for settings: a dropdown with its list, and a number field.</summary>
static class Fields
{
    /// <summary>
    /// In canvas units. Nine options make a list 320 high, not 360, and the ninth is reached by
    /// scrolling.
    /// </summary>
    const float RowHeight = 40, MaxShown = 8;

    /// <summary>The layer of the open list. It is higher than all others.</summary>
    const int ListLayer = 60;

    public static Dropdown Dropdown(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width, float height)
    {
        var o = parent.Panel(name, anchor, x, y, width, height, Look.Button, Look.ButtonCorner);
        // The right border of 34 keeps the text clear of the arrow, which takes up 8 + 22 = 30
        // there.
        var caption = o.Filling("Text", 14, 0, 34).Write("", 17, Look.Text, true, Anchor.Left);
        o.Icon(Icons.Down, Anchor.Right, 8, 0, 22, Look.Quiet);
        return o.Add<Dropdown>(d =>
        {
            d.Caption = caption;
            d.Open = OpenList;
        });
    }

    /// <summary>Opens the list below the widget, or above it if there is no room below. A press beside the list closes it.</summary>
    static void OpenList(Dropdown dropdown)
    {
        var scale = dropdown.Host.Ui.Scale;
        // ToPixels yields pixels, while widgets are placed in canvas units, hence the division by
        // the scale.
        var corner = Vector2.Transform(dropdown.Rect.Corner, dropdown.Rect.ToPixels) / scale;
        var width = dropdown.Rect.Size.X;
        var height = MathF.Min(dropdown.Options.Count, MaxShown) * RowHeight;

        var root = dropdown.Object.Scene.Create("Options");
        root.Add<RectTransform>(r => r.RootLayer = ListLayer).Fill();
        root.Add<Image>(i => i.Color = Color.Clear);
        void Close()
        {
            root.Destroy();
            dropdown.Host.Ui.Focus.ReturnTo(dropdown);
        }
        root.Add<Button>(b =>
        {
            b.GoesBack = true;
            b.IsNavigable = false;
        }).Clicked += Close;

        // Heights count from the lower edge. Three options need 120 + 4: with the corner at 200
        // the list starts at 76, below the widget; with the corner at 100 and a widget 40 high it
        // starts at 144, above it.
        var bottom = corner.Y >= height + 4 ? corner.Y - height - 4 : corner.Y + dropdown.Rect.Size.Y + 4;
        var panel = root.Panel("List", Anchor.BottomLeft, corner.X, bottom, width, height, Look.Page, cut: 0);
        panel.Add<RectMask>();
        var content = panel.Box("Rows", Anchor.TopLeft, 0, 0, width, dropdown.Options.Count * RowHeight);
        var list = panel.Add<ScrollList>(l => l.Content = content.Get<RectTransform>());
        for (var i = 0; i < dropdown.Options.Count; i++)
        {
            // The handler needs its own copy, because all handlers would share i and find it at
            // Options.Count after the loop.
            var index = i;
            var row = content.Button(
                dropdown.Options[i],
                dropdown.TextOf(dropdown.Options[i]),
                0,
                Anchor.TopLeft,
                0,
                i * RowHeight,
                width,
                RowHeight - 2,
                17,
                isMain: i == dropdown.Value);
            row.Face!.Cut = 0;
            // With a value of -1 no row is marked as chosen, but the first still gets the focus.
            row.HasFirstFocus = i == Math.Max(0, dropdown.Value);
            row.Clicked += () =>
            {
                Close();
                dropdown.Value = index;
            };
            if (row.HasFirstFocus)
                list.Show(row.Rect);
        }
    }

    public static NumberField NumberField(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width, float height)
    {
        var o = parent.Panel(name, anchor, x, y, width, height, Look.BarBack, Look.ButtonCorner);
        var line = o.Filling("Text", 8, 0, 8).Write("", 17, Look.Text, true, Anchor.Middle);
        return o.Add<NumberField>(f =>
        {
            f.Line = line;
            f.IsNavigable = false;
            // Selection swaps to dark text on the accent colour; both must change together to stay
            // readable.
            f.DisplaySelected = isSelected =>
            {
                f.Face!.Color = isSelected ? Look.Accent : Look.BarBack;
                line.Color = isSelected ? Look.Dark : Look.Text;
            };
        });
    }
}
