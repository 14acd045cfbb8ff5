namespace Streethaul.Driving;

/// <summary>Destroys another object on request, and then this component.</summary>
public sealed class DestroyASceneObject : SceneComponent
{
    public SceneObject? sceneObjectToDestroy;

    public void DestroyIt()
    {
        sceneObjectToDestroy?.Destroy();
        Destroy();
    }
}
