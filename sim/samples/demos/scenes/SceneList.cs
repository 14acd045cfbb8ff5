namespace Streethaul.Sim.Samples.Demos;

/// <summary>The scenes that samples can lead to, by number. The truck game has its own.</summary>
public sealed class SceneList
{
    public const int Menu = 0, Loading = 1;

    public IReadOnlyList<string> Names { get; set; } = [];

    public static SceneList Of(Host host) => host.ServiceOrNew<SceneList>();

    /// <summary>Null for a number without a scene.</summary>
    public string? NameOf(int index) => index >= 0 && index < Names.Count ? Names[index] : null;
}
