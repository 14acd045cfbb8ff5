namespace Streethaul.Content;

/// <summary>A half disc at the lower edge of the window. Its rim fills up as the speed grows.</summary>
static class SpeedometerPanel
{
    const float NineOClock = 0.25f, ThreeOClock = 0.75f, Rim = 10;

    public static (CanvasGroup, Image, Label) Add(SceneObject o)
    {
        var panel = o.Box("Speedometer", Anchor.Bottom, 0, 12, 192, 104);
        Image Ring(Color color, float width, float end) => panel.Filling("Ring").Add<Image>(i =>
        {
            i.Color = color;
            i.RingWidth = width;
            i.FillFrom = NineOClock;
            i.FillAmount = end;
            i.CatchesPointer = false;
        });
        Ring(Look.Panel, 96, ThreeOClock);
        Ring(Look.Button, Rim, ThreeOClock);
        var speed = Ring(Look.Accent, Rim, NineOClock);
        var text = panel.Text("0" + Speedometer.SPEED_TEXT_APPEND, 44, Anchor.Bottom, 0, 2, 150, 76, bold: true);
        text.LineHeight = 0.86f;
        text.UnitColor = Look.Quiet;
        return (panel.Add<CanvasGroup>(), speed, text);
    }
}
