namespace Streethaul.Engine;

/// <summary>How well the game draws: a service of the host. Without a graphics card it begins at the lowest level.</summary>
public sealed class GraphicsSettings
{
    public static readonly string[] LevelNames = ["Lowest", "Low", "Medium", "High"];

    int quality = 3;

    /// <summary>0 to 3.</summary>
    public int Quality
    {
        get => quality;
        set
        {
            if (!IsFixed)
                quality = Math.Clamp(value, 0, LevelNames.Length - 1);
        }
    }

    /// <summary>The level that suits this machine: what a new player begins with.</summary>
    public int Recommended { get; set; } = 3;

    /// <summary>Set when the level was chosen at the start of the program: the game then can't change it.</summary>
    public bool IsFixed;

    /// <summary>Whether the graphics device can cut surfaces into finer ones by itself.</summary>
    public bool SupportsTessellation;

    public int TargetFrameRate = 60;

    public static GraphicsSettings Of(Host host)
    {
        if (host.Service<GraphicsSettings>() is { } settings)
            return settings;
        host.SetService(settings = new GraphicsSettings());
        return settings;
    }
}
