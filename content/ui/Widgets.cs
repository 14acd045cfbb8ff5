using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>
/// Methods that add the parts of a screen. Most take the corner or edge of the parent to which the part is fixed, its distance from there,
/// and its size. Lengths are in canvas units.
/// </summary>
static class Widgets
{
    const float IconMiddle = 27, TextStart = 50;

    /// <summary>Adds an empty rectangle.</summary>
    public static SceneObject Box(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width, float height)
    {
        var o = parent.Scene.Create(name, parent);
        o.Add<RectTransform>().Place(anchor, x, y, width, height);
        return o;
    }

    /// <summary>Adds an empty rectangle that fills its parent except for the given borders.</summary>
    public static SceneObject Filling(
        this SceneObject parent,
        string name,
        float left = 0,
        float bottom = 0,
        float right = 0,
        float top = 0)
    {
        var o = parent.Scene.Create(name, parent);
        o.Add<RectTransform>().Fill(left, bottom, right, top);
        return o;
    }

    public static SceneObject Panel(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width,
        float height, Color? color = null, float cut = Look.PanelCorner)
    {
        var o = parent.Box(name, anchor, x, y, width, height);
        o.Add<Image>(i =>
        {
            i.Color = color ?? Look.Panel;
            i.Cut = cut;
        });
        return o;
    }

    public static Image Icon(this SceneObject parent, int icon, Vector2 anchor, float x, float y, float size, Color? color = null) =>
        parent.Box("Icon", anchor, x, y, size, size).Add<Image>(i =>
        {
            i.Sprite = Sprite.OfIcon(icon);
            i.Color = color ?? Look.Text;
            i.CatchesPointer = false;
        });

    public static Label Text(this SceneObject parent, string text, float size, Vector2 anchor, float x, float y, float width, float height,
        Color? color = null, bool bold = false, Vector2? align = null, string name = "Text") =>
        parent.Box(name, anchor, x, y, width, height).Write(text, size, color, bold, align ?? anchor with { Y = 0.5f });

    public static Label Write(this SceneObject o, string text, float size, Color? color, bool bold, Vector2 align) => o.Add<Label>(l =>
    {
        l.Text = text;
        l.FontSize = size;
        l.Color = color ?? Look.Text;
        l.IsBold = bold;
        l.Align = align;
    });

    /// <summary>Adds a button. Its text stands beside the icon, or in the middle if the icon is 0.</summary>
    public static Button Button(
        this SceneObject parent,
        string name,
        string text,
        int icon,
        Vector2 anchor,
        float x,
        float y,
        float width,
        float height,
        float size = 20,
        bool isMain = false,
        Color? color = null)
    {
        var face = color ?? (isMain ? Look.Accent : Look.Button);
        var ink = isMain ? Look.Dark : Look.Text;
        var o = parent.Panel(name, anchor, x, y, width, height, face, Look.ButtonCorner);
        var captions = o.Caption(text, icon, size, ink);
        return o.Add<Button>(b => b.DisplayEnabled = usable =>
        {
            o.Get<Image>()!.Color = usable ? face : Look.Button;
            foreach (var caption in captions)
                caption.Color = usable ? ink : Look.Quiet;
        });
    }

    /// <summary>Adds a button with an icon, and below that the name of its key or gamepad button, if one is given.</summary>
    public static Button IconButton(this SceneObject parent, string name, int icon, Vector2 anchor, float x, float y, float width,
        float height, string key = "", string pad = "")
    {
        var o = parent.Panel(name, anchor, x, y, width, height, Look.Panel, Look.ButtonCorner);
        o.Icon(icon, Anchor.Middle, 0, key == "" ? 0 : 5, 24);
        if (key != "")
            o.KeyHint(key, pad);
        return o.Add<Button>();
    }

    /// <summary>Adds the name of a key or of a gamepad button, whichever the player uses now.</summary>
    public static void KeyHint(this SceneObject o, string key, string button)
    {
        var label = o.Text(
            key,
            13,
            Anchor.Bottom,
            0, 3,
            o.Get<RectTransform>()!.SizeDelta.X,
            14,
            Look.Quiet,
            bold: true,
            Anchor.Middle,
            "Key");
        label.Object.Add<KeyHint>(h =>
        {
            h.Key = key;
            h.Button = button;
        });
    }

    /// <summary>Returns the text on a button or toggle.</summary>
    public static Label Caption(this Selectable widget) => widget.Object.Child("Text")!.Get<Label>()!;

    static Graphic[] Caption(this SceneObject o, string text, int icon, float size, Color color)
    {
        if (icon == 0)
            return [o.Filling("Text", 8, 0, 8).Write(text, size, color, true, Anchor.Middle)];
        var picture = o.Icon(icon, Anchor.Left, IconMiddle - 13, 0, 26, color);
        return [picture, o.Filling("Text", TextStart, 0, 8).Write(text, size, color, true, Anchor.Left)];
    }

    /// <summary>Adds a toggle whose panel changes its colour while the toggle is on.</summary>
    public static Toggle Toggle(
        this SceneObject parent,
        string name,
        string text,
        int icon,
        Vector2 anchor,
        float x,
        float y,
        float width,
        float height,
        ToggleGroup? group = null,
        Color? off = null,
        Color? on = null,
        float size = 20)
    {
        var o = parent.Panel(name, anchor, x, y, width, height, off ?? Look.Button, Look.ButtonCorner);
        var captions = o.Caption(text, icon, size, Look.Text);
        void Ink(Color color)
        {
            foreach (var caption in captions)
                caption.Color = color;
        }
        return o.Add<Toggle>(t =>
        {
            t.Group = group;
            t.DisplayEnabled = usable => Ink(!usable ? Look.Quiet : t.IsOn ? Look.Dark : Look.Text);
            t.Display = isOn =>
            {
                o.Get<Image>()!.Color = isOn ? on ?? Look.Accent : off ?? Look.Button;
                Ink(isOn ? Look.Dark : Look.Text);
            };
        });
    }

    /// <summary>Adds a bar that fills from the left. To set its share, set AnchorMax.X of the returned transform.</summary>
    public static RectTransform Bar(
        this SceneObject parent,
        string name,
        Vector2 anchor,
        float x,
        float y,
        float width,
        float height,
        Color color)
    {
        var back = parent.Panel(name, anchor, x, y, width, height, Look.BarBack, MathF.Min(4, height / 4));
        var fill = back.Filling("Fill");
        fill.Add<Image>(i =>
        {
            i.Color = color;
            i.Cut = MathF.Min(4, height / 4);
            i.CatchesPointer = false;
        });
        return fill.Get<RectTransform>()!;
    }

    public static Slider Slider(this SceneObject parent, string name, Vector2 anchor, float x, float y, float width, float height)
    {
        var catcher = parent.Box(name, anchor, x, y, width, height);
        catcher.Add<Image>(i =>
        {
            i.Color = Color.Clear;
            i.Cut = 0;
        });
        var fill = catcher.Bar("Bar", Anchor.Middle, 0, 0, width, 12, Look.Accent);
        return catcher.Add<Slider>(s => s.Fill = fill);
    }

    /// <summary>Adds a bar that shows a value and can't be moved.</summary>
    /// <param name="min">The value at which the bar is empty.</param>
    public static Slider Meter(
        this SceneObject parent,
        string name,
        Vector2 anchor,
        float x,
        float y,
        float width,
        float height,
        Color color,
        float min = 0)
    {
        var fill = parent.Bar(name, anchor, x, y, width, height, color);
        return fill.Parent!.Object.Add<Slider>(s =>
        {
            s.Fill = fill;
            s.Interactable = true;
            s.IsNavigable = false;
            s.IsReadOnly = true;
            s.Min = min;
            s.SetWithoutEvent(min);
        });
    }

    /// <summary>Adds a short hint for new players beside the widget that it explains.</summary>
    public static RectTransform Tag(this SceneObject parent, string text, Vector2 anchor, float x, float y, float width, float height = 48)
    {
        var o = parent.Panel("Hint", anchor, x, y, width, height, Look.Accent, Look.ButtonCorner);
        o.Get<Image>()!.CatchesPointer = false;
        if (anchor.X == 0)
            Tip(o);
        o.Filling("Text", 12, 0, 12).Write(text, 19, Look.Dark, true, Anchor.Middle);
        return o.Get<RectTransform>()!;
    }

    /// <summary>Adds a hint below a widget. It points upwards near its own left end.</summary>
    public static RectTransform TagBelow(this SceneObject parent, string text, float x, float y, float width)
    {
        var tag = parent.Tag(text, Anchor.TopLeft, x, y, width);
        var tip = tag.Object.Child("Tip")!.Get<RectTransform>()!;
        tip.AnchoredPosition = new Vector2(26, tag.SizeDelta.Y / 2);
        return tag;
    }

    /// <summary>
    /// Adds a hint for a button that isn't the last of its row. The hint stands at the end of the row, so a tip on it would point to the
    /// last button. It has none: instead, the button that is meant gets a badge.
    /// </summary>
    public static RectTransform TagWithBadge(this SceneObject parent, string text, float x, float y, float width, float buttonRight)
    {
        var tag = parent.Tag(text, Anchor.TopLeft, x, y, width);
        tag.Object.Child("Tip")!.SetActive(false);
        var badge = tag.Object.Panel("Badge", Anchor.TopLeft, buttonRight - 24 - x, -12, 28, 28, Look.Accent, Look.ButtonCorner);
        badge.Get<Image>()!.CatchesPointer = false;
        badge.Filling("Text").Write("!", 22, Look.Dark, true, Anchor.Middle);
        return tag;
    }

    /// <summary>Adds a tip that points to the left, so that players don't take the hint itself for a button.</summary>
    static void Tip(SceneObject tag)
    {
        var tip = tag.Panel("Tip", Anchor.Left, 0, 0, 18, 18, Look.Accent, cut: 0).Get<Image>()!;
        tip.CatchesPointer = false;
        tip.Rect.Pivot = Anchor.Middle;
        tip.Rect.Rotation = 45;
    }

    /// <summary>Adds a narrow coloured line along the left edge of a panel.</summary>
    public static Image Edge(this SceneObject panel, Color color, float width = 5, float top = Look.PanelCorner)
    {
        var o = panel.Filling("Edge", 0, 0, 0, top);
        var rect = o.Get<RectTransform>()!;
        rect.AnchorMax = new Vector2(0, 1);
        rect.Pivot = Vector2.Zero;
        rect.SizeDelta = new Vector2(width, -top);
        rect.AnchoredPosition = Vector2.Zero;
        return o.Add<Image>(i =>
        {
            i.Color = color;
            i.CatchesPointer = false;
        });
    }

    /// <summary>
    /// Stretches an element that is fixed to the upper edge of its parent. <paramref name="bottom"/> is its new distance from the lower
    /// edge.
    /// </summary>
    public static SceneObject StretchDownTo(this SceneObject o, float bottom)
    {
        var rect = o.Get<RectTransform>()!;
        var top = -rect.AnchoredPosition.Y;
        rect.AnchorMin = rect.AnchorMin with { Y = 0 };
        rect.SizeDelta = rect.SizeDelta with { Y = -top - bottom };
        return o;
    }

    /// <summary>Makes the object a screen, with a group that fades it and an object that holds its widgets.</summary>
    public static void Screen<TElement, TReferences>(this SceneObject o, Action<TReferences> references)
        where TElement : UIElement, new() where TReferences : UIReferences, new()
    {
        var group = o.Get<CanvasGroup>() ?? o.Add<CanvasGroup>();
        var holder = o.Add<TReferences>(r =>
        {
            r.T = o.Transform;
            r.canvasGroup = group;
            references(r);
        });
        o.Add<TElement>(e => e.RefsValue = holder);
    }

    /// <summary>Adds a dark cover over the whole window, and blurs what lies behind it.</summary>
    public static void Backdrop(this SceneObject o, float darkness = 0.5f)
    {
        var back = o.Filling("Backdrop");
        back.Add<Image>(i => i.Color = Look.Shade.WithAlpha(darkness));
        back.Add<BlurBehind>();
    }
}
