using Streethaul.Ui;

namespace Streethaul.Content;

static class JobsTemplate
{
    static readonly Template row = new("Job", FillRow);

    public static void Fill(SceneObject o)
    {
        var page = GaragePage.Panel(o, "Jobs", out var timer);
        var window = page.Filling("Window", 0, 12, 0, 56);
        window.Add<Image>(i => i.Color = Color.Clear);
        window.Add<RectMask>(m => m.Padding = new Vector4(0, 0, -400, -4)); // leaves room for hints on the right and the focus at the top
        var rows = GaragePage.Rows(window, 0, 6);
        var details = Details(rows, out var text, out var straight, out var drive);
        var list = window.Add<ScrollList>(l => l.Content = rows.Get<RectTransform>());
        o.Screen<UIJobs, UIJobsRefs>(r =>
        {
            r.scrollRectJobScrollRect = list;
            r.jobsContent = rows.Get<RectTransform>()!;
            r.jobsContentGroup = rows.Add<CanvasGroup>();
            r.jobListingItem = row;
            r.sceneobjectJobListingItemExpanded = details.Get<RectTransform>()!;
            r.tmp_textDetails = text;
            r.textStraightLine = straight;
            r.buttonDrive = drive;
            r.tmp_textJobsTimer = timer;
            r.rectTransformTutorial1 = page.Tag("Pick a job to see its details", Anchor.TopLeft, 440, 66, 290);
            r.rectTransformTutorial2 = details.Tag("Start your first drive", Anchor.BottomLeft, 424, 10, 230);
        });
    }

    static SceneObject Details(SceneObject rows, out Label text, out Label straight, out Button drive)
    {
        var details = rows.Panel("Details", Anchor.TopLeft, 0, 0, 392, 214, Look.Inner, Look.ButtonCorner);
        text = details.Text("", 17, Anchor.TopLeft, 18, 8, 360, 146, align: Anchor.TopLeft);
        text.FirstLineColor = Look.Accent;
        text.LineHeight = 1.35f;
        details.Text("your deadline", 15, Anchor.TopRight, 16, 54, 100, 22, Look.Quiet);
        straight = details.Text("straight line", 15, Anchor.TopRight, 16, 77, 120, 22, Look.Quiet);
        drive = details.Button("Drive", "Drive", Icons.Truck, Anchor.BottomLeft, 16, 10, 360, 48, isMain: true);
        return details;
    }

    static void FillRow(SceneObject o)
    {
        GaragePage.Row(o, 68);
        var active = o.Edge(Look.Accent, top: Look.ButtonCorner);
        var cargo = o.Panel("Cargo", Anchor.Left, 12, 0, 48, 48, Color.White, Look.ButtonCorner);
        var cargoIcon = cargo.Icon(Icons.Parcel, Anchor.Middle, 0, 0, 30, Look.Dark);
        var title = o.Text("", 20, Anchor.TopLeft, 74, 9, 268, 28, bold: true);
        var kind = o.Text("", 17, Anchor.TopLeft, 74, 36, 268, 24, Look.Quiet);
        var pay = o.Text("", 17, Anchor.TopRight, 16, 36, 190, 24, Look.SoftGood);
        var tick = o.Icon(Icons.Tick, Anchor.Right, 18, 0, 26, Look.Good);
        var button = o.Add<Button>();
        o.Screen<UIJobListing, UIJobListingRefs>(r =>
        {
            r.jobListingButton = button;
            r.tmp_textJobTitle = title;
            r.tmp_textCargoTypeName = kind;
            r.textPay = pay;
            r.imageActive = active;
            r.imageComplete = tick;
            r.imageCargoIcon = cargo.Get<Image>()!;
            r.imageCargoTypeIcon = cargoIcon;
        });
    }
}
