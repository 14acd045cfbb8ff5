using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Position and size of an interface element inside its parent, in canvas units with y up. Rotation and scale come from the object's
/// <see cref="Transform"/>; positive angles are counter-clockwise. The origin of the local space is the pivot.
/// </summary>
public sealed class RectTransform : Component
{
    // ---- where in the parent the edges are attached: 0 is the parent's left or lower edge, 1 its right or upper edge ----

    public Vector2 AnchorMin = new(0.5f); // for the left and the lower edge
    public Vector2 AnchorMax = new(0.5f); // for the right and the upper edge

    /// <summary>
    /// The fixed point of rotation and scale, as a share of the element's size.
    /// <see cref="AnchoredPosition"/> is the position of this point.
    /// </summary>
    public Vector2 Pivot = new(0.5f);
    public Vector2 AnchoredPosition;

    /// <summary>The size if both anchors are the same point. Otherwise it is added to the distance between the anchors.</summary>
    public Vector2 SizeDelta = new(100);

    internal CanvasGroup? Group;
    internal RectMask? Mask;
    internal LayoutGroup? Layout;
    internal Selectable? Widget;
    internal readonly List<Graphic> Graphics = [];

    /// <summary>How many graphics of the last frame were drawn before this element.</summary>
    internal int GraphicsBehind;

    /// <summary>The order among elements without a parent: a higher layer is drawn on top. Set it when the element is created.</summary>
    public int RootLayer;

    public RectTransform? Parent => Transform.Parent?.Object.Rect;

    public Vector2 Size => SizeIn(Parent?.Size ?? Host.Ui.CanvasSize);

    /// <summary>The lower left corner in local space.</summary>
    public Vector2 Corner => -Pivot * Size;

    public Vector2 Scale
    {
        get => new(Transform.LocalScale.X, Transform.LocalScale.Y);
        set => Transform.LocalScale = new Vector3(value, 1);
    }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Rotation
    {
        get => Rotations.Degrees(2 * MathF.Atan2(Transform.LocalRotation.Z, Transform.LocalRotation.W));
        set => Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Rotations.Radians(value));
    }

    /// <summary>The alpha of all canvas groups of this element and its parents, multiplied.</summary>
    public float ShownAlpha => (Group?.Alpha ?? 1) * (Parent?.ShownAlpha ?? 1);

    /// <summary>Whether the canvas groups of this element and its parents keep the pointer from what is behind them.</summary>
    public bool BlocksPointer => (Group?.BlocksPointer ?? true) && (Parent?.BlocksPointer ?? true);

    /// <summary>Transforms local space to pixels, which count from the lower left corner of the window.</summary>
    public Matrix3x2 ToPixels => Parent is { } parent ? LocalMatrix(parent.Size, parent.Pivot) * parent.ToPixels : RootMatrix();

    /// <summary>The position of the pivot in pixels.</summary>
    public Vector2 PixelPosition => ToPixels.Translation;

    public Vector2 ScreenToLocal(Vector2 pixels) =>
        Matrix3x2.Invert(ToPixels, out var inverse) ? Vector2.Transform(pixels, inverse) : Vector2.Zero;

    /// <summary>Whether a point in pixels lies on the element.</summary>
    public bool Contains(Vector2 pixels)
    {
        var inside = ScreenToLocal(pixels) - Corner;
        return inside.X >= 0 && inside.Y >= 0 && inside.X <= Size.X && inside.Y <= Size.Y;
    }

    /// <summary>
    /// Sets a fixed size and attaches the element to one of the parent's corners, edges or its middle.
    /// The insets are the distance from there.
    /// </summary>
    public RectTransform Place(Vector2 anchor, float insetX, float insetY, float width, float height)
    {
        AnchorMin = AnchorMax = Pivot = anchor;
        AnchoredPosition = new Vector2(anchor.X == 1 ? -insetX : insetX, anchor.Y == 1 ? -insetY : insetY);
        SizeDelta = new Vector2(width, height);
        return this;
    }

    /// <summary>Fills the parent except for the given borders.</summary>
    public RectTransform Fill(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        SizeDelta = new Vector2(-left - right, -bottom - top);
        AnchoredPosition = new Vector2(left, bottom) + SizeDelta * Pivot;
        return this;
    }

    internal Vector2 SizeIn(Vector2 parentSize) => parentSize * (AnchorMax - AnchorMin) + SizeDelta;

    internal Matrix3x2 LocalMatrix(Vector2 parentSize, Vector2 parentPivot)
    {
        var anchor = AnchorMin + (AnchorMax - AnchorMin) * Pivot;
        var position = parentSize * (anchor - parentPivot) + AnchoredPosition;
        var matrix = Matrix3x2.CreateScale(Scale);
        if (Transform.LocalRotation.Z != 0)
            matrix *= Matrix3x2.CreateRotation(Rotations.Radians(Rotation));
        matrix.Translation = position;
        return matrix;
    }

    internal Matrix3x2 RootMatrix() => LocalMatrix(Host.Ui.CanvasSize, Vector2.Zero) * Matrix3x2.CreateScale(Host.Ui.Scale);

    protected internal override void Attached()
    {
        Object.Rect = this;
        if (Parent is null)
            Host.Ui.AddRoot(this);
    }

    protected internal override void Detached()
    {
        Host.Ui.RemoveRoot(this);
        Object.Rect = null;
    }
}

/// <summary>Corners, edges and middle of a rectangle as shares of its size, counted from the lower left.</summary>
public static class Anchor
{
    public static readonly Vector2
        TopLeft = new(0, 1), Top = new(0.5f, 1), TopRight = new(1, 1),
        Left = new(0, 0.5f), Middle = new(0.5f, 0.5f), Right = new(1, 0.5f),
        BottomLeft = new(0, 0), Bottom = new(0.5f, 0), BottomRight = new(1, 0);
}
