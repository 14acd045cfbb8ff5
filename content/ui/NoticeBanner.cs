using System.Collections;

namespace Streethaul.Content;

/// <summary>Shows the <see cref="Notices"/> over every scene, one after another.</summary>
sealed class NoticeBanner
{
    const float Seconds = 6;

    // With this size and distance from the upper edge, the banner fits between the compass and the drive's own messages, and beside the
    // map.
    const float Width = 660, Height = 34;
    const float Edge = 100;

    /// <summary>Distance from the upper edge on the title and during a pause, whose menus need all the room below.</summary>
    const float EdgeOverMenu = 12;

    /// <summary>Letters that fit into the banner.</summary>
    const int Longest = 88;

    readonly Host host;
    readonly Queue<string> unread;
    SceneObject? shown;
    RectTransform? place;

    NoticeBanner(Host host)
    {
        this.host = host;
        unread = Notices.Of(host).Unread;
    }

    bool IsOverMenu =>
        host.Time.Scale == 0 || host.Service<Game>() is { IsDestroyed: false } game && game.uiOperations.UI_ActiveScreen is UIIntroHud;

    public static void ShowFor(Host host) => Notices.Of(host).Said += new NoticeBanner(host).Add;

    void Add(string message)
    {
        if (host.HasQuit)
            return;
        unread.Enqueue(message);
        if (unread.Count == 1)
            host.StartRoutine(ShowAll());
    }

    IEnumerator ShowAll()
    {
        for (; unread.TryPeek(out var message); unread.Dequeue())
        {
            // Only time in which the player can read counts. While the game waits for a file that another program holds, it shows no
            // picture, so of a long frame only the beginning counts.
            for (var age = 0f; age < Seconds; age += host.IsInBackground ? 0 : Math.Min(host.Time.UnscaledDelta, host.Time.MaxDelta))
            {
                // The banner is new, or a change of the scene has removed it.
                if (!shown.Exists() && host.ActiveScene is { } scene)
                    Build(scene, message);
                place?.Place(Anchor.Top, 0, IsOverMenu ? EdgeOverMenu : Edge, Width, Height);
                yield return null;
            }
            shown?.Destroy();
            yield return null;
        }
    }

    void Build(Scene scene, string message)
    {
        shown = scene.Create("Notice");
        shown.Add<RectTransform>(static r => r.RootLayer = 20).Fill();
        var panel = shown.Panel("Panel", Anchor.Top, 0, Edge, Width, Height);
        panel.Get<Image>()!.CatchesPointer = false;
        place = panel.Get<RectTransform>();
        panel.Filling("Text", 12, 0, 12).Write(Shorten(message), 16, null, false, Anchor.Middle);
    }

    /// <summary>
    /// Leaves out the middle of a long message. Its end is kept because it may tell where a file is; the log has all of it.
    /// </summary>
    static string Shorten(string message) =>
        message.Length <= Longest ? message : $"{message[..(Longest / 2)]} … {message[^(Longest / 2 - 3)..]}";
}
