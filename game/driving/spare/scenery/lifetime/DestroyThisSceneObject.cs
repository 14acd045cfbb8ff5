namespace Streethaul.Driving;

/// <summary>Lets a button or an event destroy this component's object.</summary>
public sealed class DestroyThisSceneObject : SceneComponent
{
    public void DestroyThis() => Object.Destroy();
}
