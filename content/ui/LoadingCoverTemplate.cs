namespace Streethaul.Content;

/// <summary>The picture during loading: a dark street, a turning steering wheel and a hint.</summary>
public static class LoadingCoverTemplate
{
    static readonly Color dimmed = Color.Hex("#646E84");

    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>(r => r.RootLayer = 10).Fill();
        var cover = o.Filling("Cover");
        AddPicture(cover);
        // The wheel lies on the picture's asphalt, beside its truck.
        var icon = cover.Icon(Icons.SteeringWheel, Anchor.Bottom, 0, 0, 88, Look.Accent);
        icon.Rect.Pivot = Anchor.Middle;
        icon.Rect.AnchoredPosition.Y = 132;
        var hint = cover.Text("", 22, Anchor.Bottom, 0, 10, 900, 76);
        hint.LineHeight = 1.45f;
        cover.Text("STREETHAUL", 44, Anchor.TopLeft, 48, 36, 380, 54, bold: true);
        cover.Text("Real streets. Real deadlines.", 20, Anchor.TopLeft, 48, 88, 380, 28, Look.Accent);
        var spinner = cover.Add<LoadingUISpinner>(s => s.spinnerTransform = icon.Rect);
        o.Add<UILoadingScreen>(l =>
        {
            l.loadingUIContainer = cover.Get<RectTransform>();
            l.loadingUIContainerCanvasGroup = cover.Add<CanvasGroup>();
            l.loadSpinner = spinner;
            l.loadingHint = hint;
        });
    }

    /// <summary>The picture before the game's first scene.</summary>
    public static void FillStart(Scene scene)
    {
        var cover = scene.Create("Cover");
        cover.Add<RectTransform>().Fill();
        AddPicture(cover);
    }

    /// <summary>Adds only the street, which covers the whole window.</summary>
    public static void AddPicture(SceneObject cover)
    {
        cover.Add<Image>(i => i.Color = Look.Shade);
        if (Street() is not { } street)
            return;
        var picture = cover.Box("Street", Anchor.Middle, 0, 0, street.Width, street.Height);
        picture.Add<Image>(i =>
        {
            i.Sprite = Sprite.Of(street);
            i.Color = dimmed;
        });
        picture.Add<CoversCanvas>();
    }

    static Texture? Street()
    {
        var file = Path.Combine(AppContext.BaseDirectory, "files", "pictures", "loading.jpg");
        try
        {
            return Texture.Decode(File.ReadAllBytes(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidOperationException)
        {
            Log.WarnOnce($"A picture is missing or broken, so the loading cover stays plain: {file}");
            return null;
        }
    }

    /// <summary>Scales a picture until it fills a window of any shape, without distorting it.</summary>
    sealed class CoversCanvas : SceneComponent
    {
        protected override void LateFrame()
        {
            var rect = Get<RectTransform>()!;
            var needed = Host.Ui.CanvasSize / rect.SizeDelta;
            rect.Scale = new Vector2(MathF.Max(needed.X, needed.Y));
        }
    }
}
