namespace Streethaul.Util;

/// <summary>Tells which scene runs, and takes things out of it.</summary>
public abstract class SceneAtHand
{
    public static bool IsCurrentScene(GameScene scene) => Host.Current?.ActiveScene?.Name == Enum.GetName(scene);

    public static GameScene GetCurrentScene() =>
        Enum.TryParse<GameScene>(Host.Current?.ActiveScene?.Name, out var scene) && scene < GameScene.Count ? scene : GameScene.Unknown;

    /// <summary>A component stands for its whole object.</summary>
    public static void Destroy(EngineObject? o)
    {
        if (!o.Exists()) return;
        if (o is Component component) component.Object.Destroy();
        else if (o is SceneObject sceneObject) sceneObject.Destroy();
    }

    /// <summary>Only the component goes. Like everything in a running game it waits for the frame's end.</summary>
    public static void DestroyImmediate(EngineObject? o)
    {
        if (o is Component { IsDestroyed: false } component) component.Destroy();
        else Destroy(o);
    }
}
