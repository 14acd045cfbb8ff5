namespace Streethaul.Driving;

/// <summary>Marks an object that only helps to lay out a scene. It is destroyed as soon as the scene is loaded.</summary>
public sealed class DestroySceneObjectOnBuild : SceneComponent
{
    protected override void Wake() => Object.Destroy();
}
