namespace Streethaul.Util;

/// <summary>Takes things out of the scene.</summary>
public abstract class SceneAtHand
{
    /// <summary>A component stands for its whole object.</summary>
    public static void Destroy(EngineObject? o)
    {
        if (!o.Exists())
            return;
        if (o is Component component)
            component.Object.Destroy();
        else if (o is SceneObject sceneObject)
            sceneObject.Destroy();
    }

    /// <summary>Only the component goes. Like everything in a running game it waits for the frame's end.</summary>
    public static void DestroyImmediate(EngineObject? o)
    {
        if (o is Component { IsDestroyed: false } component)
            component.Destroy();
        else
            Destroy(o);
    }
}
