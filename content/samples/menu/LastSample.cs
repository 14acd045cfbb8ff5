namespace Streethaul.Content.Samples;

/// <summary>Remembers the sample that was started last, from the menu or by its name. The menu then selects it.</summary>
sealed class LastSample
{
    public string? Name { get; private set; }

    public static LastSample Of(Host host) => host.ServiceOrNew<LastSample>();

    public static Action<Scene> Remembering(string name, Action<Scene> fill) => scene =>
    {
        Of(scene.Host).Name = name;
        fill(scene);
    };
}
