namespace Streethaul.Engine;

/// <summary>The quality of drawing. It is a service of the host. Without a graphics card, the game starts with the lowest level.</summary>
public sealed class GraphicsSettings
{
    public static readonly string[] LevelNames = ["Lowest", "Low", "Medium", "High"];

    int quality = 3;

    /// <summary>The level, an index into <see cref="LevelNames"/>.</summary>
    public int Quality
    {
        get => quality;
        set
        {
            if (!IsFixed)
                quality = Math.Clamp(value, 0, LevelNames.Length - 1);
        }
    }

    /// <summary>The level that suits this machine. New players start with it.</summary>
    public int Recommended { get; set; } = 3;

    /// <summary>Whether the level was chosen when the program was started. Then the game can't change it.</summary>
    public bool IsFixed;

    /// <summary>Whether the graphics card can split surfaces into finer triangles by itself.</summary>
    public bool SupportsTessellation;

    public int TargetFrameRate = 60;

    /// <summary>Whether each frame waits for the screen. Then there are never more frames than the screen shows.</summary>
    public bool HasVerticalSync = true;

    /// <summary>
    /// After this many seconds without input, the system may dim the screen or switch it off. Until a city starts, it may not.
    /// </summary>
    public float ScreenSleepTimeout = float.PositiveInfinity;

    public static GraphicsSettings Of(Host host) => host.ServiceOrNew<GraphicsSettings>();
}
