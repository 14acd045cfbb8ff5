using Streethaul.Ui;

namespace Streethaul.Content;

static class GarageTemplate
{
    static readonly Template paint = new("Paint", FillPaint);

    public static void Fill(SceneObject o)
    {
        var page = GaragePage.Panel(o, "Truck", out var state);
        var wash = page.Toggle("Wash", "Wash", Icons.Spray, Anchor.TopLeft, 16, 56, 210, 52);
        var repaint = page.Toggle("Paint", "Paint", Icons.Paint, Anchor.TopLeft, 238, 56, 170, 52);
        repaint.Display += isOn => repaint.GoesBack = isOn;
        var washLevel = wash.Object.Text("", 16, Anchor.Right, 12, 0, 100, 24, Look.Quiet, name: "Level");
        var stats = page.Filling("Stats");
        var paints = page.Filling("Paints");
        var truck = Stats(stats);
        var grid = GaragePage.Rows(paints, 124, 8);
        o.Screen<UIGarage, UIGarageRefs>(r =>
        {
            r.toggleWash = wash;
            r.togglePaint = repaint;
            r.textWashLevel = washLevel;
            r.tmp_textStockHeadline = state;
            r.truckStats = truck;
            r.canvasGroupStats = stats.Add<CanvasGroup>();
            r.canvasGroupPaint = paints.Add<CanvasGroup>();
            r.PaintListingGrid = grid.Get<RectTransform>()!;
            r.paintListingItem = paint;
            r.rectTransformTutorialWash = page.TagWithBadge("Wash the dirt off", 440, 58, 200, buttonRight: 226);
            r.rectTransformTutorialPaint1 = page.Tag("Choose another paint", Anchor.TopLeft, 440, 58, 230);
            r.rectTransformTutorialPaint2 = page.Tag("Press a paint to use it", Anchor.TopLeft, 440, 222, 230);
        });
    }

    static TruckStats Stats(SceneObject o)
    {
        var panel = o.Panel("Truck", Anchor.TopLeft, 16, 124, 392, 168, Look.Inner, Look.ButtonCorner);
        var name = panel.Text("", 22, Anchor.TopLeft, 18, 12, 350, 32, bold: true);
        Label Value(string title, float y)
        {
            panel.Text(title, 18, Anchor.TopLeft, 18, y, 180, 28, Look.Quiet);
            return panel.Text("", 19, Anchor.TopRight, 18, y, 180, 28, bold: true);
        }
        var speed = Value("Top speed", 54);
        var dirt = Value("Dirt", 92);
        var bar = panel.Bar("Dirt bar", Anchor.TopLeft, 18, 130, 356, 12, Color.Hex("#B08A5A"));
        return panel.Add<TruckStats>(s =>
        {
            s.textName = name;
            s.textTopSpeed = speed;
            s.textDirt = dirt;
            s.dirtFill = bar;
        });
    }

    static void FillPaint(SceneObject o)
    {
        GaragePage.Row(o, 76);
        var swatch = o.Panel("Swatch", Anchor.Left, 10, 0, 56, 56, Color.White, Look.ButtonCorner);
        var name = o.Text("", 21, Anchor.Left, 82, 0, 250, 40, bold: true);
        var frame = o.Filling("Frame").Add<Image>(i =>
        {
            i.Color = Look.Accent;
            i.Cut = Look.ButtonCorner;
            i.Border = 2;
            i.CatchesPointer = false;
        });
        var tick = o.Icon(Icons.Tick, Anchor.Right, 22, 0, 26, Look.Accent);
        var cover = o.Filling("Cover").Add<Image>(i =>
        {
            i.Color = Look.Shade.WithAlpha(0.35f);
            i.Cut = Look.ButtonCorner;
            i.CatchesPointer = false;
        });
        var locked = o.Icon(Icons.Lock, Anchor.Right, 22, 0, 26, Look.Quiet);
        var level = o.Text("", 16, Anchor.BottomLeft, 82, 5, 250, 22, Look.Quiet);
        void ShowChosen(bool isOn)
        {
            frame.Object.SetActive(isOn);
            tick.Object.SetActive(isOn);
        }
        ShowChosen(false);
        var toggle = o.Add<Toggle>(t =>
        {
            t.Display = ShowChosen;
            t.DisplayEnabled = usable => name.Color = usable ? Look.Text : Look.Quiet;
        });
        o.Screen<UIPaintListing, UIPaintListingRefs>(r =>
        {
            r.togglePaintListing = toggle;
            r.tmp_textPaintName = name;
            r.imagePaintIcon = swatch.Get<Image>()!;
            r.imageLockedCover = cover;
            r.imageLockedIcon = locked;
            r.textLevel = level;
            r.imageSelected = tick;
        });
    }
}
