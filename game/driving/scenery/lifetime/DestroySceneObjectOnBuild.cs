namespace Streethaul.Driving;

/// <summary>Marks an object that helps to lay a scene out and is not part of the game.</summary>
public sealed class DestroySceneObjectOnBuild : SceneComponent
{
    protected override void Wake() => Object.Destroy();
}
