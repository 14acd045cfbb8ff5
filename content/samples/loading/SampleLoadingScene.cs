using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Covers the old scene while the next one is loaded.</summary>
static class SampleLoadingScene
{
    public static void Fill(Scene scene)
    {
        var cover = scene.Create("Loading");
        cover.Add<RectTransform>(r => r.RootLayer = 50).Fill();
        LoadingCoverTemplate.AddPicture(cover);
        var bar = cover.Meter("Progress", Anchor.Bottom, 0, 56, 520, 12, Look.Accent);
        var text = cover.Text("0%", 22, Anchor.Bottom, 0, 78, 200, 30, bold: true, align: Anchor.Middle);
        cover.Add<LoadingScreen>(l =>
        {
            l.sliderImage = bar;
            l.progressText = text;
        });
    }
}
