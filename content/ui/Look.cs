namespace Streethaul.Content;

/// <summary>The colours of all screens, and the size of the cut corners that make panels look like road signs.</summary>
static class Look
{
    public const float PanelCorner = 12, ButtonCorner = 8;

    /// <summary>
    /// Colour of panels with buttons on them. The usual panel is more transparent, so buttons on it would hardly stand out, above all in
    /// front of the bright garage.
    /// </summary>
    public static readonly Color Page = Color.Hex("#1B222CF7");

    public static readonly Color
        Panel = Color.Hex("#1B222CE0"), Inner = Color.Hex("#12171EEB"), Button = Color.Hex("#2E3948E6"),
        Accent = Color.Hex("#FFC646"), Dark = Color.Hex("#181C22"),
        Good = Color.Hex("#75DB32"), SoftGood = Color.Hex("#B4DEA6"), Bad = Color.Hex("#E5484D"), Route = Color.Hex("#3D8BFF"),
        Text = Color.Hex("#F0F0EB"), Quiet = Color.Hex("#A0AAB6"), Shade = Color.Hex("#0C1016"), BarBack = Color.Hex("#0B0F14D9");
}
