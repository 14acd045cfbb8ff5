/*
 * Averages the cost of frames and writes it to a small text panel. Listen subscribes to the input,
 * where F3 turns the panel on or off. While it is on, Show adds each frame to a running sum, and
 * once that covers half a second it writes the means and starts again from zero. The panel itself
 * is built only when there is something to write.
 */
using System.Globalization;

namespace Streethaul.Content;

/// <summary>A small panel over every screen that shows what a frame costs. F3 shows and hides it.</summary>
public sealed class FiguresPanel(Host host)
{
    const float SecondsShown = 0.5f;

    readonly char[] text = new char[256];
    SceneObject? shown;
    Label? label;
    FrameFigures sum;
    int frames;
    bool isOn;

    /// <summary>
    /// Call it once: a second subscription would undo the toggle on every press.
    /// </summary>
    public void Listen() => host.Input.Happened += e =>
    {
        if (e.Kind != InputKind.KeyDown || e.Code != (int)Key.F3)
            return;
        isOn = !isOn;
        if (!isOn)
            shown?.Destroy();
    };

    /// <summary>Shows the figures of a frame. Call it once a frame: the panel shows the mean of half a second.</summary>
    public void Show(in FrameFigures figures)
    {
        if (!isOn)
            return;
        Add(figures);
        if (sum.Whole < SecondsShown * 1000)
            return;
        // The panel is missing at first, after F3 has hidden it, or when its scene is gone.
        if (!shown.Exists())
            Build();
        Write();
        sum = default;
        frames = 0;
    }

    void Add(in FrameFigures f)
    {
        frames++;
        sum.Whole += f.Whole;
        sum.Physics += f.Physics;
        sum.Game += f.Game;
        sum.Picture += f.Picture;
        sum.Drawing += f.Drawing;
        sum.AllocatedBytes += f.AllocatedBytes;
        // Counts aren't added up: the panel shows those of the latest frame.
        sum.DrawCalls = f.DrawCalls;
        sum.Triangles = f.Triangles;
        sum.Objects = f.Objects;
    }

    void Write()
    {
        // Whole is in milliseconds: 25 frames with a sum of 500 give 50 frames a second and 20.0
        // ms. Text that outgrows the buffer leaves length at 0, so the label would be empty.
        text.AsSpan().TryWrite(CultureInfo.InvariantCulture, $"""
            <b>{frames * 1000 / sum.Whole:F0} frames a second</b>, {sum.Whole / frames:F1} ms
            game {sum.Game / frames:F2}  physics {sum.Physics / frames:F2}  drawing {(sum.Picture + sum.Drawing) / frames:F2} ms
            {sum.DrawCalls} calls  {sum.Triangles:N0} triangles  {sum.Objects} objects
            {sum.AllocatedBytes / frames} bytes allocated a frame
            """, out var length);
        label!.SetText(text.AsSpan(0, length));
    }

    void Build()
    {
        shown = host.ActiveScene!.Create("Figures");
        shown.Add<RectTransform>(r => r.RootLayer = 20).Fill();
        var panel = shown.Panel("Panel", Anchor.BottomLeft, 12, 130, 330, 84);
        panel.Get<Image>()!.CatchesPointer = false;
        label = panel.Text("", 14, Anchor.TopLeft, 12, 8, 310, 70);
    }
}
