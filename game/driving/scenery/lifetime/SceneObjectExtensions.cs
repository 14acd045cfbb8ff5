namespace Streethaul.Driving;

public static class SceneObjectExtensions
{
    /// <summary>At the end of the frame.</summary>
    /// <param name="deleteAsset">Has no meaning in a running game, where nothing that is destroyed is an asset.</param>
    public static void Destroy(this SceneObject o, bool deleteAsset) => o.Destroy();
}
