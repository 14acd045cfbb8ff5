namespace Streethaul.Content.Samples;

/// <summary>Which sample was played last since the start, however the player got into it.</summary>
sealed class LastSample
{
    public string? Name { get; private set; }

    public static LastSample Of(Host host) => host.ServiceOrNew<LastSample>();

    public static Action<Scene> Notes(string name, Action<Scene> fill) => scene =>
    {
        Of(scene.Host).Name = name;
        fill(scene);
    };
}
