namespace Streethaul.Content;

/// <summary>Loads the fonts of a host's interface. Without them no text is drawn, and everything else works.</summary>
public static class Fonts
{
    /// <summary>The number by which a text refers to the icon of an angry face.</summary>
    const int AngrySprite = 15;

    public static void Load(Host host)
    {
        Load(host, UiFont.Medium, "Barlow_500Medium.ttf");
        Load(host, UiFont.Bold, "Barlow_700Bold.ttf");
        Load(host, UiFont.Icons, "Icons.ttf");
        host.Ui.Atlas.TextSprites[AngrySprite] = Icons.Angry;
    }

    static void Load(Host host, UiFont font, string name)
    {
        var file = Path.Combine(AppContext.BaseDirectory, "files", "fonts", name);
        try
        {
            host.Ui.Atlas.Load(font, File.ReadAllBytes(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.WarnOnce($"A font is missing or broken, so some texts can't be read: {file}");
        }
    }
}
