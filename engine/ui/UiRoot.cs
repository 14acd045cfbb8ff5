using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// The whole interface of one host: one canvas over the window, at least 1280 by 720 units, that the rest of the window
/// widens. Elements are ordinary scene objects with a <see cref="RectTransform"/>.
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

    /// <summary>One screen gives way to the next. Nothing can be pressed meanwhile: it would act on what is about to be gone.</summary>
    public bool IsChanging { get; set; }

    /// <summary>Somebody pressed a widget, by whatever device.</summary>
    public event Action? WidgetPressed;

    internal void ReportPress() => WidgetPressed?.Invoke();

    /// <summary>Pixels per canvas unit.</summary>
    public float Scale => MathF.Min(Window.X / LeastCanvas.X, Window.Y / LeastCanvas.Y);

    public Vector2 CanvasSize => Window / Scale;

    /// <summary>A minimised window has no size: the interface then keeps its last one.</summary>
    Vector2 Window => VisibleWorld.Of(host).WindowSize is { X: > 0, Y: > 0 } size ? window = size : window;

    /// <summary>Roots with a higher layer lie on top.</summary>
    internal void AddRoot(RectTransform root)
    {
        var at = roots.Count;
        while (at > 0 && roots[at - 1].RootLayer > root.RootLayer)
            at--;
        roots.Insert(at, root);
    }

    internal void RemoveRoot(RectTransform root) => roots.Remove(root);

    /// <summary>Lays everything out and draws what has changed. Runs at the end of every frame.</summary>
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
