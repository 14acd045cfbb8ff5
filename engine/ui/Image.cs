using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Draws a filled panel, a frame, a ring or a picture.</summary>
public sealed class Image : Graphic
{
    const float FocusWidth = 2, FocusGap = 4; // canvas units

    Sprite? sprite;
    float cut, border, ringWidth, fillAmount = 1, fillFrom, highlight;
    bool hasFocusFrame;

    public Image() => CatchesPointer = true;

    /// <summary>The picture, or null to fill the rectangle with the colour.</summary>
    public Sprite? Sprite { get => sprite; set => Change(ref sprite, value); }

    /// <summary>The size of the slanted corners at the upper left and the lower right, in canvas units.</summary>
    public float Cut { get => cut; set => Change(ref cut, value); }

    /// <summary>Above 0, only a frame of this width is drawn.</summary>
    public float Border { get => border; set => Change(ref border, value); }

    /// <summary>Above 0, a ring of this width is drawn. Its diameter is the rectangle's width.</summary>
    public float RingWidth { get => ringWidth; set => Change(ref ringWidth, value); }

    /// <summary>The end of the ring as a share of the circle, clockwise from below: 0.25 is 9 o'clock, 0.75 is 3 o'clock.</summary>
    public float FillAmount { get => fillAmount; set => Change(ref fillAmount, value); }

    /// <summary>The start of the ring, counted like <see cref="FillAmount"/>.</summary>
    public float FillFrom { get => fillFrom; set => Change(ref fillFrom, value); }

    /// <summary>The colour of the frame round the focused widget, which keys and gamepad press.</summary>
    public static readonly Color FocusColor = Color.Hex("#FFC646");

    /// <summary>How much the colour is mixed with white, 0 to 1. A widget sets it under the mouse and while it is pressed.</summary>
    internal float Highlight { get => highlight; set => Change(ref highlight, value); }
    internal bool HasFocusFrame { get => hasFocusFrame; set => Change(ref hasFocusFrame, value); }

    internal override Texture? OwnTexture => sprite?.Texture;

    protected override void Draw(UiMesh mesh, GlyphAtlas atlas)
    {
        var min = -Rect.Pivot * Size;
        var max = min + Size;
        if (sprite is { Icon: > 0 })
            DrawIcon(mesh, atlas, (min + max) / 2);
        else if (sprite is not null)
            mesh.Rectangle(ToPixels(min), ToPixels(max), new(0, 1), new(1, 0), Tint(Color));
        else
            DrawShape(new UiShapes(mesh, Matrix, atlas.White, Tint(Lighter(Color))), min, max);
        if (hasFocusFrame)
            DrawFocus(new UiShapes(mesh, Matrix, atlas.White, Tint(FocusColor)), min, max);
    }

    Color Lighter(Color c) => highlight == 0 ? c : Color.Lerp(c, Color.White, highlight).WithAlpha(MathF.Min(1, c.A + highlight));

    /// <summary>Draws the focus frame with a gap round the widget, so that it can be seen even if both have the same colour.</summary>
    void DrawFocus(UiShapes shapes, Vector2 min, Vector2 max)
    {
        var gap = new Vector2(FocusGap);
        shapes.Frame(min - gap, max + gap, cut == 0 ? 0 : cut + FocusGap * UiShapes.SlantLoss, FocusWidth);
    }

    void DrawShape(UiShapes shapes, Vector2 min, Vector2 max)
    {
        if (ringWidth > 0)
            shapes.Ring(new((min.X + max.X) / 2, max.Y - Size.X / 2), Size.X / 2, ringWidth, fillFrom, MathF.Max(fillFrom, fillAmount));
        else if (border > 0)
            shapes.Frame(min, max, cut, border);
        else
            shapes.Panel(min, max, cut);
    }

    void DrawIcon(UiMesh mesh, GlyphAtlas atlas, Vector2 middle)
    {
        var size = MathF.Min(Size.X, Size.Y);
        new GlyphPen(mesh, atlas, Matrix).DrawIcon(sprite!.Icon, size, middle, Tint(Color));
    }

    Vector2 ToPixels(Vector2 local)
    {
        var p = Vector2.Transform(local, Matrix);
        return new Vector2(MathF.Round(p.X), MathF.Round(p.Y));
    }
}
