namespace Streethaul.Ui;

/// <summary>
/// Pictures that the drive's cameras draw and its screens show. The host
/// keeps them, so that cameras and screens can be created in any order.
/// </summary>
public sealed class DriveViews
{
    public readonly Texture Map = new(560, 280) { Name = "Map", IsRenderTarget = true };
    public readonly Texture MirrorLeft = new(256, 384) { Name = "Left mirror", IsRenderTarget = true };
    public readonly Texture MirrorRight = new(256, 384) { Name = "Right mirror", IsRenderTarget = true };

    // The camera of a hidden mirror doesn't draw.
    public bool ShowsMirrorLeft;
    public bool ShowsMirrorRight;

    // Below the map.
    public Label? TimerText;
    public Label? DistanceText;

    /// <summary>A canvas over the map.</summary>
    public RectTransform? MapCanvas;

    /// <summary>An arrow on that canvas, which points to the job's next point.</summary>
    public RectTransform? GuidingArrow;

    /// <summary>The canvas for the names of crossing streets. It has units of its own, and its origin is in its middle.</summary>
    public RectTransform? NameCanvas;

    public static DriveViews Of(Host host) => host.ServiceOrNew<DriveViews>();
}
