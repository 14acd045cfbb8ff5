namespace Streethaul.Sim.Samples.Demos;

/// <summary>The numbered scenes that the samples can load. The truck game doesn't use this list.</summary>
public sealed class SceneList
{
    public const int Menu = 0, Loading = 1;

    public IReadOnlyList<string> Names { get; set; } = [];

    public static SceneList Of(Host host) => host.ServiceOrNew<SceneList>();

    /// <summary>Returns null for a number without a scene.</summary>
    public string? NameOf(int index) => index >= 0 && index < Names.Count ? Names[index] : null;
}
