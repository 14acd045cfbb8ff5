using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The map in the upper right corner with deadline and distance below it.</summary>
static class MissionMapPanel
{
    public static void Add(SceneObject o)
    {
        var views = DriveViews.Of(o.Scene.Host);
        var panel = o.Panel("Map", Anchor.TopRight, 16, 16, 288, 190);
        panel.Get<Image>()!.CatchesPointer = false;
        var map = panel.Box("Picture", Anchor.Top, 0, 4, 280, 140);
        map.Add<Image>(i => (i.Sprite, i.CatchesPointer) = (Sprite.Of(views.Map), false));
        map.Add<RectMask>();
        var arrow = map.Icon(Icons.Arrow, Anchor.Middle, 0, 0, 20, Look.Accent);
        arrow.Object.SetActive(false);
        (views.MapCanvas, views.GuidingArrow) = (map.Get<RectTransform>(), arrow.Rect);
        Label Value(string title, float x)
        {
            panel.Text(title, 14, Anchor.BottomLeft, x, 3, 120, 16, Look.Quiet, align: Anchor.Middle);
            return panel.Text("-", 22, Anchor.BottomLeft, x, 17, 120, 28, bold: true, align: Anchor.Middle);
        }
        (views.TimerText, views.DistanceText) = (Value("Deadline", 14), Value("DIST. M", 154));
    }
}
