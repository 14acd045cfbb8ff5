using Streethaul.Ui;

namespace Streethaul.Content;

static class WashTemplate
{
    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        var spray = o.Filling("Spray");
        spray.Add<Image>(i => i.Color = Color.Clear);
        var area = o.Panel("Washing area", Anchor.Middle, 0, 0, 150, 430, Color.White.WithAlpha(0.08f));
        area.Get<Image>()!.CatchesPointer = false;
        area.Filling("Frame").Add<Image>(i =>
        {
            i.Color = Color.White.WithAlpha(0.5f);
            i.Cut = Look.PanelCut;
            i.Border = 1;
            i.CatchesPointer = false;
        });
        var ratio = o.Panel("Ratio", Anchor.Top, 0, 24, 460, 96);
        var text = ratio.Text("", 26, Anchor.Top, 0, 6, 420, 34, bold: true);
        var bar = ratio.Meter("Bar", Anchor.TopLeft, 20, 46, 420, 14, Look.SoftGood);
        ratio.Text("clean now / clean enough", 17, Anchor.Top, 0, 64, 420, 26, Look.Quiet);
        var done = o.Button("Done", "Done", Icons.Back, Anchor.TopLeft, 24, 20, 136, 48, color: Look.Panel);
        done.HasFirstFocus = true;
        done.GoesBack = true;
        o.Screen<UIWash, UIWashRefs>(r =>
        {
            r.buttonClose = done;
            r.eventTriggerWash = spray.Add<PressArea>();
            r.sliderWashRatioSlider = bar;
            r.tmp_textWashRatio = text;
            r.washingArea = area.Get<RectTransform>()!;
            r.rectTransformTutorialHoldToWash = o.Tag("", Anchor.Bottom, 0, 28, 560, 52);
            r.rectTransformTutorialHoldToWash.Object.Child("Text")!.Add<KeyHint>(h =>
            {
                h.Pointer = "Hold the mouse button to spray, move to aim";
                h.Key = "Hold Space to spray, aim with the arrow keys";
                h.Button = "Hold RT to spray, aim with the right stick";
            });
            r.rectTransformTutorialTapExit = o.TagBelow("Clean enough: you are done", 66, 82, 270);
        });
    }
}
