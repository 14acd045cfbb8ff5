namespace Streethaul.Ui;

/// <summary>
/// Pictures that the drive's cameras draw and its screens show. A service of the host, so that either side may come first.
/// </summary>
public sealed class DriveViews
{
    public readonly Texture Map = new(560, 280) { Name = "Map", IsRenderTarget = true };
    public readonly Texture MirrorLeft = new(256, 384) { Name = "Left mirror", IsRenderTarget = true };
    public readonly Texture MirrorRight = new(256, 384) { Name = "Right mirror", IsRenderTarget = true };

    /// <summary>Cameras of hidden mirrors need not draw.</summary>
    public bool ShowsMirrorLeft, ShowsMirrorRight;

    /// <summary>The mission's texts below the map.</summary>
    public Label? TimerText, DistanceText;

    /// <summary>Lies over the map and points at the mission's next place when that is out of sight.</summary>
    public RectTransform? MapCanvas, GuidingArrow;

    /// <summary>Holds the names of crossing streets; measured in units of its own, from its middle.</summary>
    public RectTransform? NameCanvas;

    public static DriveViews Of(Host host)
    {
        if (host.Service<DriveViews>() is { } views)
            return views;
        host.SetService(views = new DriveViews());
        return views;
    }
}
