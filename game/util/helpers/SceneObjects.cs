namespace Streethaul.Util;

// Removal of objects from the scene.
public static partial class Helpers
{
    /// <summary>Destroys a scene object, a mesh or a texture. For a component, its whole object is destroyed.</summary>
    public static void Destroy(EngineObject? o)
    {
        if (!o.Exists())
            return;
        if (o is Component component)
            component.Object.Destroy();
        else
            ZVUtils.Destroy(o);
    }

    /// <summary>For a component, destroys only that component. Despite the name, this happens at the end of the frame.</summary>
    public static void DestroyImmediate(EngineObject? o)
    {
        if (o is Component { IsDestroyed: false } component)
            component.Destroy();
        else
            Destroy(o);
    }
}
