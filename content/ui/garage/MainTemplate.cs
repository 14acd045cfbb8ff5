using Streethaul.Ui;

namespace Streethaul.Content;

static class MainTemplate
{
    static readonly Template row = new("Location", FillRow);

    public static void Fill(SceneObject o)
    {
        var page = GaragePage.Panel(o, "Locations", out var timer, bottom: 72);
        var change = page.Button("Change location", "Change location", Icons.MarkerArea, Anchor.TopLeft, 16, 56, 392, 52);
        var later = page.Text("Opens after your first job, a wash and a new paint", 16, Anchor.TopLeft, 20, 114, 384, 24, Look.Quiet);
        var list = page.Filling("List");
        var rows = GaragePage.Rows(list, 120, 8);
        var (level, points, bar) = Company(page);
        var block = page.Filling("Block");
        block.Add<Image>(i => i.Color = Color.Clear);
        var question = Question(page, out var asked, out var confirm, out var reject);
        var (ticker, text) = Ticker(o);
        o.Screen<UIMain, UIMainRefs>(r =>
        {
            r.buttonLocationChange = change;
            r.textOpensLater = later;
            r.tmp_textLocationsTimer = timer;
            r.tmp_textCurrentLocation = text;
            r.canvasGroupCurrentLocation = ticker;
            r.textQuestion = asked;
            r.textLevel = level;
            r.textExperience = points;
            r.sliderExperience = bar;
            r.canvasLocationListing = list.Add<CanvasGroup>();
            r.locationRows = rows.Get<RectTransform>()!;
            r.sceneobjectLocationListingItem = row;
            r.buttonConfirm = confirm;
            r.buttonReject = reject;
            r.imageBlockBackground = block.Get<Image>()!;
            r.canvasGroupLocationChangeQuestion = question.Add<CanvasGroup>();
            r.rectTransformTutorial1 = page.Tag("Show the cities you can work in", Anchor.TopLeft, 440, 58, 330);
            r.rectTransformTutorial2 = page.Tag("Pick the new city", Anchor.TopLeft, 440, 188, 210);
            r.rectTransformTutorial3 = page.Tag("Confirm to move your company", Anchor.TopLeft, 440, 394, 310);
        });
    }

    static (Label, Label, Slider) Company(SceneObject page)
    {
        var panel = page.Panel("Company", Anchor.BottomLeft, 16, 16, 392, 86, Look.Inner, Look.ButtonCorner);
        var level = panel.Text("", 22, Anchor.TopLeft, 18, 10, 180, 32, bold: true);
        var points = panel.Text("", 18, Anchor.TopRight, 18, 10, 180, 32, Look.Quiet);
        return (level, points, panel.Meter("Experience", Anchor.TopLeft, 18, 52, 356, 14, Look.SoftGood, LevelProgress.MinShownShare));
    }

    static SceneObject Question(SceneObject page, out Label asked, out Button confirm, out Button reject)
    {
        var question = page.Panel("Question", Anchor.TopLeft, 16, 322, 392, 132, Look.Inner, Look.ButtonCorner);
        question.Edge(Look.Accent, top: Look.ButtonCorner);
        asked = question.Text("", 20, Anchor.TopLeft, 20, 10, 360, 28, bold: true);
        question.Text("New jobs wait there. You can't move back sooner.", 17, Anchor.TopLeft, 20, 36, 360, 26, Look.Quiet);
        confirm = question.Button("Confirm", "Move", 0, Anchor.TopLeft, 20, 72, 166, 48, isMain: true);
        reject = question.Button("Reject", "Stay", 0, Anchor.TopLeft, 198, 72, 166, 48);
        confirm.HasFirstFocus = true;
        reject.GoesBack = true;
        return question;
    }

    static (CanvasGroup, Label) Ticker(SceneObject o)
    {
        var bar = o.Filling("Ticker", 24, 24, 280);
        var rect = bar.Get<RectTransform>()!;
        rect.AnchorMax = new Vector2(1, 0);
        rect.Pivot = Vector2.Zero;
        rect.SizeDelta = new Vector2(-304, 36);
        rect.AnchoredPosition = new Vector2(24, 24);
        bar.Add<Image>(i =>
        {
            i.Color = Look.Panel;
            i.Cut = Look.ButtonCorner;
        });
        bar.Add<RectMask>();
        var text = bar.Text("", 19, Anchor.Left, 400, 0, 700, 30);
        return (text.Object.Add<CanvasGroup>(), text);
    }

    static void FillRow(SceneObject o)
    {
        GaragePage.Row(o, 60);
        var content = o.Filling("Content");
        content.Icon(Icons.Marker, Anchor.Left, 14, 0, 26);
        var name = content.Text("", 22, Anchor.Left, 50, 0, 230, 40, bold: true);
        Label State(string text, Color color) => content.Text(text, 17, Anchor.Right, 16, 0, 110, 30, color, bold: true);
        var current = State("Current", Look.SoftGood);
        var available = State("Available", Look.Accent);
        var wait = content.Text("", 17, Anchor.Right, 16, 0, 90, 44, Look.Quiet, bold: true);
        wait.Wraps = true;
        var locked = o.Icon(Icons.Lock, Anchor.Right, 18, 0, 24, Look.Quiet);
        var level = o.Text("", 17, Anchor.Right, 50, 0, 150, 30, Look.Quiet);
        var button = o.Add<Button>();
        o.Screen<UILocationListing, UILocationListingRefs>(r =>
        {
            r.buttonLocationListingChangeButton = button;
            r.tmp_textLocationName = name;
            r.canvasGroupContent = content.Add<CanvasGroup>();
            r.imageCurrent = current;
            r.imageAvailable = available;
            r.imageLocked = locked;
            r.textWait = wait;
            r.textLevel = level;
        });
    }
}
