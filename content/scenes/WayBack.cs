namespace Streethaul.Content;

/// <summary>
/// Remembers from where the player has come to the title. The title then has a button that leads back there. Without it, somebody who
/// started with another scene would have to end the program.
/// </summary>
public sealed class WayBack
{
    /// <summary>The scene, or null if the game began with the title.</summary>
    public string? Scene { get; private set; }

    /// <summary>The text of the button.</summary>
    public string Text { get; private set; } = "";

    public static WayBack Of(Host host) => host.ServiceOrNew<WayBack>();

    public static void LeaveForTitle(Host host, string scene, string text)
    {
        var back = Of(host);
        back.Scene = scene;
        back.Text = text;
        host.StartLoad(Scenes.Title);
    }
}
