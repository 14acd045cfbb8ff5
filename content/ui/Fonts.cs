namespace Streethaul.Content;

/// <summary>Gives a host's interface its fonts. Without them nothing is written, and everything else works.</summary>
public static class Fonts
{
    /// <summary>The number of the face behind a complaint.</summary>
    const int AngrySprite = 15;

    public static void Load(Host host)
    {
        host.Ui.Atlas.Load(UiFont.Medium, Read("Barlow_500Medium.ttf"));
        host.Ui.Atlas.Load(UiFont.Bold, Read("Barlow_700Bold.ttf"));
        host.Ui.Atlas.Load(UiFont.Icons, Read("Icons.ttf"));
        host.Ui.Atlas.TextSprites[AngrySprite] = Icons.Angry;
    }

    static byte[] Read(string name) => File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "files", "fonts", name));
}
