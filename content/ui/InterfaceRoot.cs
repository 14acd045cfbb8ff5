using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>The object that all screens lie under, and the cover shown while something loads.</summary>
public static class InterfaceRoot
{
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
        o.Add<PressedWidgetsClick>();
    });

    public static readonly Template LoadingCover = new("Loading", o =>
    {
        o.Add<RectTransform>(r => r.RootLayer = 10).Fill();
        var cover = o.Filling("Cover");
        cover.Add<Image>(i => i.Color = Look.Shade);
        var icon = cover.Icon(Icons.SteeringWheel, Anchor.Middle, 0, 40, 88, Look.Accent);
        var hint = cover.Text("", 22, Anchor.Middle, 0, -77, 900, 80);
        hint.LineHeight = 1.45f;
        var spinner = cover.Add<LoadingUISpinner>(s => s.spinnerTransform = icon.Rect);
        o.Add<UILoadingScreen>(l =>
        {
            (l.loadingUIContainer, l.loadingUIContainerCanvasGroup) = (cover.Get<RectTransform>(), cover.Add<CanvasGroup>());
            (l.loadSpinner, l.loadingHint) = (spinner, hint);
        });
    });

    static void Shield(SceneObject o, string name)
    {
        var shield = o.Filling(name);
        shield.Add<Image>(i => i.Color = Look.Shade.WithAlpha(0.6f));
        shield.Add<CanvasGroup>();
        shield.Add<Button>().IsNavigable = false;
    }
}
