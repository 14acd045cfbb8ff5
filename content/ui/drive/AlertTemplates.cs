/*
 * Builds two alerts, a banner near the top and a black cover for the whole screen, and hands their
 * parts to the screen components through the refs. Both texts start empty.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

static class AlertTemplates
{
    public static void FillOverlayAlert(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        var place = o.Box("Place", Anchor.Top, 0, 160, 560, 0);
        // The place has no height, so the banner and the mask, both 56 high, share one middle
        // line. The text lies in the mask, not in the banner.
        var banner = place.Box("Banner", Anchor.Middle, 0, 0, 560, 56);
        var image = banner.Add<Image>(i => i.CatchesPointer = false);
        var mask = place.Box("Mask", Anchor.Middle, 0, 0, 560, 56);
        var text = mask.Text("", 21, Anchor.Middle, 0, 0, 530, 40);
        o.Screen<UIOverlayAlert, UIOverlayAlertRefs>(r =>
        {
            r.place = place.Get<RectTransform>()!;
            (r.imageAlertRectangle, r.rectTransformAlert, r.tmp_textAlert, r.rectMask2DMask) =
                (image, banner.Get<RectTransform>()!, text, mask.Add<RectMask>());
        });
    }

    public static void FillFadeToBlack(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        // The black comes first, so that the picture and the text are drawn over it.
        o.Filling("Black").Add<Image>(i => i.Color = Color.Black);
        CouplingPicture.Add(o);
        var text = o.Text("", 34, Anchor.Middle, 0, 0, 1000, 60, bold: true);
        o.Screen<UIFadeToBlackAlert, UIFadeToBlackAlertRefs>(r => r.tmp_textFadeToBlackAlert = text);
    }
}
