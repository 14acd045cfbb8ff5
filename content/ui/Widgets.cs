namespace Streethaul.Content;

/// <summary>
/// The pieces that screens are put together from. All take the corner or edge of their parent that holds them, insets from
/// there, and a size, in canvas units.
/// </summary>
static class Widgets
{
    const float IconMiddle = 27, TextStart = 50;

    /// <summary>An empty place.</summary>
    public static SceneObject Box(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width, float height)
    {
        var o = parent.Scene.Create(name, parent);
        o.Add<RectTransform>().Place(anchor, x, y, width, height);
        return o;
    }

    /// <summary>An empty place as large as its parent but for the given borders.</summary>
    public static SceneObject Filling(this SceneObject parent, string name, float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        var o = parent.Scene.Create(name, parent);
        o.Add<RectTransform>().Fill(left, bottom, right, top);
        return o;
    }

    public static SceneObject Panel(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width, float height, Color? color = null, float cut = Look.PanelCut)
    {
        var o = parent.Box(name, anchor, x, y, width, height);
        o.Add<Image>(i => (i.Color, i.Cut) = (color ?? Look.Panel, cut));
        return o;
    }

    public static Image Icon(this SceneObject parent, int icon, Vector2 anchor, float x, float y, float size, Color? color = null) =>
        parent.Box("Icon", anchor, x, y, size, size).Add<Image>(i => (i.Sprite, i.Color, i.CatchesPointer) = (Sprite.OfIcon(icon), color ?? Look.Text, false));

    public static Label Text(this SceneObject parent, string text, float size, Vector2 anchor, float x, float y, float width, float height,
        Color? color = null, bool bold = false, Vector2? align = null, string name = "Text") =>
        parent.Box(name, anchor, x, y, width, height).Write(text, size, color, bold, align ?? anchor with { Y = 0.5f });

    public static Label Write(this SceneObject o, string text, float size, Color? color, bool bold, Vector2 align) => o.Add<Label>(l =>
    {
        (l.Text, l.FontSize, l.Color, l.IsBold, l.Align) = (text, size, color ?? Look.Text, bold, align);
    });

    /// <summary>With an icon the text stands beside it, otherwise in the middle.</summary>
    public static Button Button(this SceneObject parent, string name, string text, int icon, Vector2 anchor, float x, float y, float width, float height,
        float size = 20, bool isMain = false, Color? color = null)
    {
        var o = parent.Panel(name, anchor, x, y, width, height, color ?? (isMain ? Look.Accent : Look.Button), Look.ButtonCut);
        o.Caption(text, icon, size, isMain ? Look.Dark : Look.Text);
        return o.Add<Button>();
    }

    /// <summary>A square button with an icon, and room for a key's name below.</summary>
    public static Button IconButton(this SceneObject parent, string name, int icon, Vector2 anchor, float x, float y, float width, float height, string key = "")
    {
        var o = parent.Panel(name, anchor, x, y, width, height, Look.Panel, Look.ButtonCut);
        o.Icon(icon, Anchor.Middle, 0, key == "" ? 0 : 5, 24);
        if (key != "") o.Text(key, 13, Anchor.Bottom, 0, 2, width, 14, Look.Quiet, bold: true, Anchor.Middle, "Key");
        return o.Add<Button>();
    }

    static void Caption(this SceneObject o, string text, int icon, float size, Color color)
    {
        if (icon != 0) o.Icon(icon, Anchor.Left, IconMiddle - 13, 0, 26, color);
        if (icon != 0) o.Filling("Text", TextStart, 0, 8).Write(text, size, color, true, Anchor.Left);
        else o.Filling("Text", 8, 0, 8).Write(text, size, color, true, Anchor.Middle);
    }

    /// <summary>A toggle whose panel takes another colour while it is on.</summary>
    public static Toggle Toggle(this SceneObject parent, string name, string text, int icon, Vector2 anchor, float x, float y, float width, float height,
        ToggleGroup? group = null, Color? off = null, Color? on = null, float size = 20)
    {
        var o = parent.Panel(name, anchor, x, y, width, height, off ?? Look.Button, Look.ButtonCut);
        o.Caption(text, icon, size, Look.Text);
        var captions = o.GetInChildren<Graphic>(includeInactive: true).Where(g => g.Object != o).ToArray();
        return o.Add<Toggle>(t =>
        {
            t.Group = group;
            t.Look = isOn =>
            {
                o.Get<Image>()!.Color = isOn ? on ?? Look.Accent : off ?? Look.Button;
                foreach (var caption in captions) caption.Color = isOn ? Look.Dark : Look.Text;
            };
        });
    }

    /// <summary>A bar that is filled from the left; set the result's AnchorMax.X to the share.</summary>
    public static RectTransform Bar(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width, float height, Color color)
    {
        var back = parent.Panel(name, anchor, x, y, width, height, Look.BarBack, MathF.Min(4, height / 4));
        var fill = back.Filling("Fill");
        fill.Add<Image>(i => (i.Color, i.Cut, i.CatchesPointer) = (color, MathF.Min(4, height / 4), false));
        return fill.Get<RectTransform>()!;
    }

    public static Slider Slider(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width, float height)
    {
        var catcher = parent.Box(name, anchor, x, y, width, height);
        catcher.Add<Image>(i => (i.Color, i.Cut) = (Color.Clear, 0));
        var fill = catcher.Bar("Bar", Anchor.Middle, 0, 0, width, 12, Look.Accent);
        return catcher.Add<Slider>(s => s.Fill = fill);
    }
}
