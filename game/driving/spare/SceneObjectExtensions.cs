namespace Streethaul.Driving;

public static class SceneObjectExtensions
{
    /// <summary>Destroys the object at the end of the frame.</summary>
    /// <param name="deleteAsset">Has no effect, because objects of a running game are never assets.</param>
    public static void Destroy(this SceneObject o, bool deleteAsset) => o.Destroy();
}
