namespace Streethaul.Content;

static class PaintTable
{
    public static readonly List<TruckPaintDefinition> Paints =
    [
        new() { paint = eTruckPaint.Green, colorName = "Forest", color = new(0.10f, 0.28f, 0.16f), metallic = 0, smoothness = 0.25f },
        new() { paint = eTruckPaint.Red, colorName = "Signal", color = new(0.72f, 0.06f, 0.07f), metallic = 0.1f, smoothness = 0.85f },
        new() { paint = eTruckPaint.Teal, colorName = "Lagoon", color = new(0.02f, 0.33f, 0.32f), metallic = 0.6f, smoothness = 0.75f },
    ];
}
