namespace Streethaul.Driving;

/// <summary>Destroys another object when it is called, and then itself.</summary>
public sealed class DestroyASceneObject : SceneComponent
{
    public SceneObject? sceneObjectToDestroy;

    public void DestroyIt()
    {
        sceneObjectToDestroy?.Destroy();
        Destroy();
    }
}
