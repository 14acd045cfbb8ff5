/*
 * Defines two templates: the layers that hold the screens, and the loading cover, whose content
 * comes from LoadingCoverTemplate.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The object that contains all screens, and the cover that is shown during loading.</summary>
public static class InterfaceRoot
{
    /// <summary>
    /// Each shield is added just before the layer it belongs to, so keep this order.
    /// </summary>
    public static readonly Template Screens = new("ui_main", o =>
    {
        o.Add<RectTransform>().Fill();
        o.Filling("Underlays");
        o.Filling("Screens");
        Shield(o, "SubscreenShield");
        o.Filling("Subscreens");
        o.Filling("Overlays");
        Shield(o, "PopupShield");
        o.Filling("Popups");
        o.Add<WidgetClickSound>();
    });

    public static readonly Template LoadingCover = new("Loading", LoadingCoverTemplate.Fill);

    /// <summary>
    /// The button spans the whole parent, but keyboard and gamepad navigation skips it.
    /// </summary>
    static void Shield(SceneObject o, string name)
    {
        var shield = o.Filling(name);
        shield.Add<Image>(i => i.Color = Look.Shade.WithAlpha(0.6f));
        shield.Add<CanvasGroup>();
        shield.Add<Button>().IsNavigable = false;
    }
}
