namespace Streethaul.Engine;

/// <summary>A template is code: it fills a new object, whose components wake together when it is complete.</summary>
public sealed class Template(string name, Action<SceneObject> fill)
{
    public string Name => name;

    /// <summary>Also for templates that add something to this one.</summary>
    public void Fill(SceneObject o) => fill(o);
}
