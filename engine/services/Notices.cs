namespace Streethaul.Engine;

/// <summary>Short messages for the player that appear over every scene, for example that a file couldn't be saved.</summary>
public sealed class Notices
{
    public event Action<string>? Said;

    /// <summary>
    /// The message on the screen, and those that follow. Only whoever shows them adds and removes them, so without a screen there are none.
    /// </summary>
    public Queue<string> Unread { get; } = [];

    public static Notices Of(Host host) => host.ServiceOrNew<Notices>();

    /// <summary>The log keeps the message for whoever looks later why something wasn't saved.</summary>
    public void Say(string message)
    {
        Log.Info($"The player was told: {message}");
        Said?.Invoke(message);
    }
}
