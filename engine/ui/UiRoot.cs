using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// The whole interface of one host. Its canvas covers the window and is at least 1280 by 720 units large; a window of another shape makes
/// it wider or higher. Elements are ordinary scene objects with a <see cref="RectTransform"/>.
/// </summary>
public sealed class UiRoot
{
    static readonly Vector2 LeastCanvas = new(1280, 720);

    readonly Host host;
    readonly List<RectTransform> roots = [];
    readonly UiPainter painter;
    Vector2 window = LeastCanvas;

    internal UiRoot(Host host)
    {
        this.host = host;
        painter = new UiPainter(Atlas);
        Pointers = new UiPointers(host, painter);
        Focus = new UiFocus(host, painter, Pointers);
        host.SetService(painter.Picture);
    }

    public GlyphAtlas Atlas { get; } = new();
    public UiPointers Pointers { get; }
    public UiFocus Focus { get; }
    public UiPicture Picture => painter.Picture;

    /// <summary>
    /// True while the screen changes to the next one. No widget can be pressed then, since it would act on a screen that is about to be
    /// removed.
    /// </summary>
    public bool IsChanging { get; set; }

    /// <summary>Raised when the player presses a widget, by any device.</summary>
    public event Action? WidgetPressed;

    internal void ReportPress() => WidgetPressed?.Invoke();

    /// <summary>Pixels per canvas unit.</summary>
    public float Scale => MathF.Min(Window.X / LeastCanvas.X, Window.Y / LeastCanvas.Y);

    public Vector2 CanvasSize => Window / Scale;

    /// <summary>The window's size. A minimised window has none, so the last one is used.</summary>
    Vector2 Window
    {
        get
        {
            if (VisibleWorld.Of(host).WindowSize is { X: > 0, Y: > 0 } size)
                window = size;
            return window;
        }
    }

    /// <summary>Adds an element without a parent. One with a higher layer is drawn on top.</summary>
    internal void AddRoot(RectTransform root)
    {
        var at = roots.Count;
        while (at > 0 && roots[at - 1].RootLayer > root.RootLayer)
            at--;
        roots.Insert(at, root);
    }

    internal void RemoveRoot(RectTransform root) => roots.Remove(root);

    /// <summary>Places all elements and draws those that have changed. Called at the end of every frame.</summary>
    internal void Refresh()
    {
        Atlas.SetScale(Scale);
        painter.Begin(Window);
        for (var i = 0; i < roots.Count; i++)
            if (roots[i].Parent is null && roots[i].Object.IsActiveInHierarchy)
                painter.AddRoot(roots[i], CanvasSize);
        painter.End();
    }
}
