using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The minimap in the upper right corner, with the time left and the distance below it.</summary>
static class MissionMapPanel
{
    public static void Add(SceneObject o)
    {
        var views = DriveViews.Of(o.Scene.Host);
        var panel = o.Panel("Map", Anchor.TopRight, 16, 16, 288, 198);
        panel.Get<Image>()!.CatchesPointer = false;
        var map = panel.Box("Picture", Anchor.Top, 0, 4, 280, 140);
        map.Add<Image>(i =>
        {
            i.Sprite = Sprite.Of(views.Map);
            i.CatchesPointer = false;
        });
        map.Add<RectMask>();
        map.Icon(Icons.Arrow, Anchor.Middle, 0, 0, 22, Look.Accent); // the truck, which always points up as the map turns with it
        // MissionVisualizationManager places its arrow on a canvas of this size, whatever the size of the map.
        var canvas = map.Box("Canvas", Anchor.Middle, 0, 0, 512, 256);
        canvas.Get<RectTransform>()!.Scale = new Vector2(280 / 512f);
        var arrow = canvas.Icon(Icons.Arrow, Anchor.Middle, 0, 0, 36, Look.Text);
        arrow.Object.SetActive(false);
        views.MapCanvas = canvas.Get<RectTransform>();
        views.GuidingArrow = arrow.Rect;
        views.TimerText = Value(panel, 14);
        views.DistanceText = Value(panel, 154);
        panel.Text("straight line", 14, Anchor.BottomLeft, 154, 3, 120, 14, Look.Quiet, align: Anchor.Middle);
    }

    /// <summary>Adds a text for a number, with its unit in smaller letters below.</summary>
    static Label Value(SceneObject panel, float x)
    {
        var text = panel.Text("", 36, Anchor.BottomLeft, x, 12, 120, 44, align: Anchor.Middle);
        text.TextScale = 0.62f;
        text.LineHeight = 0.98f;
        text.UnitColor = Look.Quiet;
        return text;
    }
}
