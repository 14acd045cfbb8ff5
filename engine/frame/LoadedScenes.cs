namespace Streethaul.Engine;

/// <summary>The scenes of a host: how each is filled, which are loaded, and which one is active.</summary>
sealed class LoadedScenes(Host host)
{
    /// <summary>Far more than any scene needs. An object whose end always creates another one would otherwise stop the game.</summary>
    const int RemovalRounds = 100;

    readonly Dictionary<string, Action<Scene>> builders = [];
    readonly List<SceneLoad> loads = [];
    readonly List<Scene> newScenes = [], inFirstFrame = [];
    Scene? lasting;

    public event Action<Scene>? Loaded, Unloaded;
    public event Action<Scene?, Scene?>? ActiveChanged;

    public List<Scene> All { get; } = [];
    public Scene? Active { get; private set; }

    /// <summary>A scene that stays when all others are replaced. <see cref="SceneObject.Outlast"/> moves objects here.</summary>
    public Scene Lasting
    {
        get
        {
            if (lasting is null)
                All.Insert(0, lasting = new Scene(host, "Lasting") { IsLoaded = true });
            return lasting;
        }
    }

    public void Define(string name, Action<Scene> fill) => builders[name] = fill;

    public bool Knows(string name) => builders.ContainsKey(name);

    public Scene Load(string name, bool additive)
    {
        var load = new SceneLoad(name, additive);
        Activate(load);
        return load.Scene!;
    }

    public SceneLoad StartLoad(string name, bool additive)
    {
        if (!Knows(name))
            throw new ArgumentException($"There is no scene '{name}'.");
        var load = new SceneLoad(name, additive);
        loads.Add(load);
        return load;
    }

    public void BeginFrame()
    {
        AdvanceLoads();
        inFirstFrame.AddRange(newScenes);
        newScenes.Clear();
    }

    /// <summary>
    /// Logs the fields that new scenes forgot to fill. It runs after their first frame, since components may
    /// fill each other's fields until then.
    /// </summary>
    public void EndFrame()
    {
        foreach (var scene in inFirstFrame)
            if (ForgottenFields.In([.. scene.Roots, .. lasting?.Roots ?? []]) is { Count: > 0 } forgotten)
                Log.Error($"The scene '{scene.Name}' forgot to fill {string.Join(", ", forgotten)}.");
        inFirstFrame.Clear();
    }

    /// <summary>Advances all loads by one stage a frame, so that each takes at least two frames.</summary>
    void AdvanceLoads()
    {
        if (loads.Count == 0)
            return;
        foreach (var load in loads.ToArray())
        {
            if (load.Progress < 0.9f)
            {
                load.Progress = 0.9f;
                continue;
            }
            if (!load.AllowActivation)
                continue;
            loads.Remove(load);
            Activate(load);
        }
    }

    void Activate(SceneLoad load)
    {
        if (!builders.TryGetValue(load.SceneName, out var fill))
            throw new ArgumentException($"There is no scene '{load.SceneName}'.");
        if (!load.IsAdditive)
            foreach (var old in All.ToArray())
                if (old != lasting)
                    Unload(old);
        var scene = new Scene(host, load.SceneName);
        All.Add(scene);
        host.Builds.Run(() => fill(scene));
        scene.IsLoaded = true;
        newScenes.Add(scene);
        load.Complete(scene);
        Loaded?.Invoke(scene);
        if (!load.IsAdditive || Active is null)
            SetActive(scene);
    }

    public void SetActive(Scene? scene)
    {
        if (Active == scene)
            return;
        var old = Active;
        Active = scene;
        ActiveChanged?.Invoke(old, scene);
    }

    /// <summary>
    /// Unloads the lasting scene at the end, because objects of the other scenes may still use it while they are removed.
    /// </summary>
    public void UnloadAll()
    {
        foreach (var scene in All.ToArray())
            if (scene != lasting)
                Unload(scene);
        if (lasting is not null)
            Unload(lasting);
    }

    public void Unload(Scene scene)
    {
        if (!All.Contains(scene))
            return;
        RemoveObjects(scene);
        All.Remove(scene);
        scene.IsLoaded = false;
        if (Active == scene)
            SetActive(All.LastOrDefault(s => s != lasting));
        if (scene == lasting)
            lasting = null;
        Unloaded?.Invoke(scene);
        host.Services.DropDestroyed();
    }

    /// <summary>
    /// Repeats it, because the end of an object may create another one, such as the message that something couldn't be saved.
    /// </summary>
    static void RemoveObjects(Scene scene)
    {
        for (var round = 0; round < RemovalRounds && scene.Roots.Count > 0; round++)
            foreach (var root in scene.Roots.ToArray())
                root.DestroyNow();
        if (scene.Roots is [var left, ..])
            Log.Error($"The scene '{scene.Name}' can't be emptied: whenever '{left.Name}' is removed, there is a new object.");
    }
}
