using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The names of streets that cross the truck's street, as signs at the left and right edge of the window.</summary>
static class CrossingNames
{
    /// <summary>
    /// The names have a canvas of their own. One of its units is as long as this many units of the screen's canvas. Names lie up to 0.63
    /// units from its middle.
    /// </summary>
    const float Unit = 800;

    /// <summary>
    /// Distance of the canvas's middle from the upper edge of the window. The names lie 0.2 units above
    /// it, so that they are below the map and the mirrors, and above the pedals.
    /// </summary>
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
            i.Cut = Look.ButtonCorner;
            i.CatchesPointer = false;
        });
        o.Filling("Text", 10, 0, 10).Write("", 18, Look.Text, true, Anchor.Middle);
        o.Add<CanvasGroup>();
        o.Add<HidesOwnStreetName>();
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
