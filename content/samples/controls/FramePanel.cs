using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Shows six values about the frame rate in the upper right corner. It is hidden until the display is enabled.</summary>
static class FramePanel
{
    const float Row = 20;

    public static FPSDisplay Add(Scene scene)
    {
        var root = scene.Create("Frame rate");
        root.Add<RectTransform>(r => r.RootLayer = 6).Fill();
        var panel = root.Panel("Panel", Anchor.TopRight, 14, 14, 150, 6 * Row + 48);
        panel.SetActive(false);
        string[] names = ["now", "average", "most", "least", "lowest 1%", "lowest 0.1%"];
        var values = new Label[names.Length];
        for (var i = 0; i < names.Length; i++)
        {
            panel.Text(names[i], 14, Anchor.TopLeft, 14, 8 + i * Row, 80, Row, Look.Quiet);
            values[i] = panel.Text("-", 14, Anchor.TopRight, 14, 8 + i * Row, 50, Row, bold: true);
        }
        var reset = panel.Button("Reset", "Reset", 0, Anchor.Bottom, 0, 8, 122, 26, 14);
        reset.IsNavigable = false;
        return root.Add<FPSDisplay>(f =>
        {
            f.Enabled = false;
            f.fpsPanel = panel;
            f.resetButton = reset;
            f.currentFPSText = values[0];
            f.avgFPSText = values[1];
            f.maxFSPText = values[2];
            f.minFPSText = values[3];
            f.minOnePercFPSText = values[4];
            f.minZeroOnePercFPSText = values[5];
        });
    }
}
