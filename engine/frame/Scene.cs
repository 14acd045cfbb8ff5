namespace Streethaul.Engine;

/// <summary>Scene objects that are loaded and unloaded together.</summary>
public sealed class Scene
{
    internal Scene(Host host, string name)
    {
        Host = host;
        Name = name;
    }

    public string Name { get; }
    public Host Host { get; }
    public bool IsLoaded { get; internal set; }
    public List<SceneObject> Roots { get; } = [];

    public SceneObject Create(string name, SceneObject? parent = null)
    {
        var isBuilding = parent?.IsBeingBuilt ?? Host.Builds.IsRunning;
        var o = new SceneObject(this, name, parent, isBuilding);
        if (isBuilding)
            Host.Builds.Add(o);
        return o;
    }

    /// <summary>Creates an object from a template. Its components wake after all of it has been filled, the lowest Order first.</summary>
    public SceneObject Create(Template template, SceneObject? parent = null)
    {
        SceneObject? made = null;
        Host.Builds.Run(() =>
        {
            made = new SceneObject(this, template.Name, parent, building: true);
            Host.Builds.Add(made);
            template.Fill(made);
        });
        return made!;
    }
}

/// <summary>
/// One running load of a scene, which a routine can wait for. Its progress rises to 0.9, waits there for
/// <see cref="AllowActivation"/> and then becomes 1.
/// </summary>
public sealed class SceneLoad : IWait
{
    internal SceneLoad(string sceneName, bool additive)
    {
        SceneName = sceneName;
        IsAdditive = additive;
    }

    public string SceneName { get; }
    public bool AllowActivation { get; set; } = true;
    public float Progress { get; internal set; }
    public Scene? Scene { get; internal set; }
    public bool IsDone => Scene is not null;
    internal bool IsAdditive { get; }

    /// <summary>Raised after the scene's components have woken, and before it becomes the active scene.</summary>
    public event Action<SceneLoad>? Completed;

    internal void Complete(Scene scene)
    {
        Scene = scene;
        Progress = 1;
        Completed?.Invoke(this);
    }

    public bool IsOver(Host host) => IsDone;
}
