/*
 * Keeps three small panels of text up to date. Wake builds them, each as a stack of labels with
 * its own list. EachFrame measures the frame rate, sums the instances of the registered splines at
 * intervals, and reads the spawn amount from the current InstanceHandler. It passes the results to
 * Write, which gives coloured text to the visible label and plain text to the shadows.
 */
using System.Globalization;

namespace Streethaul.Splines.Examples;

/// <summary>Shows the number of instances, the frame rate, and how fast new instances are created.</summary>
public sealed class InstanceCountUi : SceneComponent
{
    /// <summary>Time between two measurements of the frame rate in seconds.</summary>
    public float fpsUpdateInterval;

    /// <summary>How many frames pass until the instances are counted again.</summary>
    public int instanceUpdateInterval = 3;

    /// <summary>
    /// Color only tells the labels apart: it is empty for a shadow and not empty for the visible
    /// text. It is never applied as a colour.
    /// </summary>
    readonly List<(Label Label, string Color)> objects = [], rates = [], badges = [];
    FrameRateMean rate = null!;
    int instanceUpdateCount, totalInstances;

    protected override void Wake()
    {
        rate = new FrameRateMean(16, fpsUpdateInterval);
        var root = Object.Scene.Create("Instance count");
        root.Add<RectTransform>(r => r.RootLayer = 6).Fill();
        AddPanel(root, objects, 10, 10, 310, 10, Anchor.Left, 32);
        AddPanel(root, rates, 10, 70, 180, 10, Anchor.Left, 32);
        AddPanel(root, badges, 330, 10, 120, 0, Anchor.Middle, 30);
    }

    /// <summary>Adds three labels with the same text. The last one is the visible text, the others are its shadow.</summary>
    void AddPanel(SceneObject root, List<(Label, string)> labels, float x, float y, float width, float inset, Vector2 align, float size)
    {
        var panel = Object.Scene.Create("Panel", root);
        panel.Add<RectTransform>().Place(Anchor.TopLeft, x, y, width, 50);
        panel.Add<Image>(i =>
        {
            i.Color = Color.Black.WithAlpha(0.85f);
            i.CatchesPointer = false;
        });
        foreach (var (shift, color) in (ReadOnlySpan<(float, Color)>)
        [
            (2, Color.Black.WithAlpha(0.65f)),
            (1, Color.Black.WithAlpha(0.35f)),
            (0, Color.White)
        ])
        {
            var o = Object.Scene.Create("Text", panel);
            o.Add<RectTransform>().Place(Anchor.TopLeft, inset + shift, shift, width - inset, 50);
            labels.Add((o.Add<Label>(l =>
            {
                l.FontSize = size;
                l.Color = color;
                l.Align = align;
            }), shift == 0 ? "colour" : ""));
        }
    }

    protected override void EachFrame()
    {
        rate.Advance(Host.Time.UnscaledDelta);
        // The counter starts at 0, so with an interval of 3 the total stays 0 until the fourth
        // frame, and is then renewed every third frame.
        if (instanceUpdateCount >= instanceUpdateInterval)
        {
            instanceUpdateCount = 0;
            totalInstances = HandleRegistry.GetSplinesUnsafe.Sum(s => s.InstanceCount);
        }
        instanceUpdateCount++;
        var count = totalInstances.ToString("N0", CultureInfo.InvariantCulture);
        var fps = MathF.Round(rate.AverageFps);
        var spawned = InstanceHandler.instance?.spawnAmount ?? 0;
        // A spawn amount of 37.5 gives floor(3.75) = 3, shown as X3. An amount below 20 gives X1,
        // and so does a missing handler, which counts as 0.
        var times = Math.Max(1, MathF.Floor(spawned / 10)).ToString("N0", CultureInfo.InvariantCulture);
        // The shadow's text has no colour tags, so its labels keep the dark colours set in
        // AddPanel.
        Write(objects, $"Objects: <b>{count}</b>", $"<color=#DDDDDD>Objects:</color> <color=#FFD3AE><b>{count}</b></color>");
        Write(rates, $"FPS: <b>{fps}</b>", $"<color=#DDDDDD>FPS:</color> <color=#FFFFFF><b>{fps}</b></color>");
        Write(badges, $"<b>X{times}</b>", $"<color=#FFFFFF><b>X{times}</b></color>");
    }

    static void Write(List<(Label Label, string Color)> labels, string shadow, string text)
    {
        foreach (var (label, color) in labels)
            label.Text = color == "" ? shadow : text;
    }
}
