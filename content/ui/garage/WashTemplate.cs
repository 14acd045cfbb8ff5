using Streethaul.Ui;

namespace Streethaul.Content;

static class WashTemplate
{
    const float BarWidth = 420;

    /// <summary>The place on the bar from which the truck counts as clean.</summary>
    const float GoalOnBar = BarWidth * UIWash.DefaultGoal;

    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        var spray = o.Filling("Spray");
        spray.Add<Image>(i => i.Color = Color.Clear);
        var area = o.Panel("Washing area", Anchor.Middle, 0, 0, 150, 430, Look.Route.WithAlpha(0.14f));
        area.Get<Image>()!.CatchesPointer = false;
        area.Filling("Frame").Add<Image>(i =>
        {
            i.Color = Look.Route;
            i.Cut = Look.PanelCorner;
            i.Border = 2;
            i.CatchesPointer = false;
        });
        // Without a plate the white text couldn't be read on the truck's white stripe.
        var plate = area.Panel("Plate", Anchor.Top, 0, 8, 138, 58, cut: Look.ButtonCorner);
        plate.Get<Image>()!.CatchesPointer = false;
        plate.Icon(Icons.Spray, Anchor.Top, 0, 4, 28);
        plate.Text("Water lands here", 16, Anchor.Top, 0, 32, 136, 24, bold: true);
        var ratio = o.Panel("Ratio", Anchor.Top, 0, 24, 460, 96);
        var text = ratio.Text("", 26, Anchor.Top, 0, 6, 420, 34, bold: true);
        var washed = ratio.Bar("Bar", Anchor.TopLeft, 20, 46, BarWidth, 14, Look.SoftGood);
        ratio.Panel("Goal", Anchor.TopLeft, 20 + GoalOnBar, 42, 3, 22, Look.Accent, cut: 0);
        ratio.Text("clean now / clean enough", 17, Anchor.Top, 0, 64, 420, 26, Look.Quiet);
        var done = o.Button("Done", "Done", Icons.Back, Anchor.TopLeft, 24, 20, 136, 48, color: Look.Panel);
        done.HasFirstFocus = true;
        done.GoesBack = true;
        o.Screen<UIWash, UIWashRefs>(r =>
        {
            r.buttonClose = done;
            r.eventTriggerWash = spray.Add<PressArea>();
            r.sliderWashRatioSlider = washed.Parent!.Object.Add<Slider>(s =>
            {
                s.IsNavigable = false;
                s.IsReadOnly = true;
            });
            r.washedPart = washed;
            r.tmp_textWashRatio = text;
            r.washingArea = area.Get<RectTransform>()!;
            r.rectTransformTutorialHoldToWash = o.Tag("", Anchor.Bottom, 0, 28, 680, 52);
            r.rectTransformTutorialHoldToWash.Object.Child("Text")!.Add<KeyHint>(h =>
            {
                h.Pointer = "Hold the mouse button to spray, and drag to turn the dirt into the water";
                h.Key = "Hold Space to spray, and turn the dirt into the water with the arrow keys";
                h.Button = "Hold RT to spray, and turn the dirt into the water with the right stick";
            });
            r.leaveWarning = o.TagBelow("Press again: all dirt comes back", 66, 82, 300);
            r.rectTransformTutorialTapExit = o.TagBelow("Clean enough: you are done", 66, 82, 270);
        });
    }
}
