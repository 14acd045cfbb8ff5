namespace Streethaul.Engine;

/// <summary>Short messages for the player that appear over every scene, for example that a file couldn't be saved.</summary>
public sealed class Notices
{
    public event Action<string>? Said;

    public static Notices Of(Host host) => host.ServiceOrNew<Notices>();

    public void Say(string message) => Said?.Invoke(message);
}
