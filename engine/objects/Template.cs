namespace Streethaul.Engine;

/// <summary>Creates objects by code: the action fills a new object, and its components wake when it is complete.</summary>
public sealed class Template(string name, Action<SceneObject> fill)
{
    public string Name => name;

    /// <summary>Fills an object. Other templates also call it, and then add something of their own.</summary>
    public void Fill(SceneObject o) => fill(o);
}
