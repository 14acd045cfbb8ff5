using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>Names of crossing streets, as signs at the left and right edge of the view.</summary>
static class CrossingNames
{
    /// <summary>Canvas units in one unit of the names' own canvas. Names reach 0.63 of them to either side.</summary>
    const float Unit = 800;

    /// <summary>Below the window's upper edge. Puts the names, 0.2 higher, under map and mirrors and over the pedals.</summary>
    const float Middle = 608;

    public static readonly Template Name = new("Crossing street", o =>
    {
        o.Add<RectTransform>(r =>
        {
            r.SizeDelta = new Vector2(232, 36);
            r.Scale = new Vector2(1 / Unit);
        });
        o.Add<Image>(i =>
        {
            i.Color = Look.Panel;
            i.Cut = Look.ButtonCut;
            i.CatchesPointer = false;
        });
        o.Filling("Text", 10, 0, 10).Write("", 18, Look.Text, true, Anchor.Middle);
        o.Add<CanvasGroup>();
        o.Add<CrossingSign>();
    });

    public static void AddCanvas(SceneObject o)
    {
        var canvas = o.Filling("Crossing streets").Get<RectTransform>()!;
        (canvas.AnchorMin, canvas.AnchorMax) = (Anchor.Top, Anchor.Top);
        canvas.SizeDelta = new Vector2(1280, 720) / Unit;
        canvas.Scale = new Vector2(Unit);
        canvas.AnchoredPosition = new Vector2(0, -Middle);
        DriveViews.Of(o.Scene.Host).NameCanvas = canvas;
    }
}
