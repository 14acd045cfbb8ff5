namespace Streethaul.Content;

/// <summary>A city street with a crossing, made to drive round in and to look at.</summary>
public static class StreetScene
{
    public static void Fill(Scene scene)
    {
        scene.Create("Street");
    }
}
