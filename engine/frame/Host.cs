using System.Collections;
using Streethaul.Entities;

namespace Streethaul.Engine;

/// <summary>
/// One world of scene objects. <see cref="Step"/> runs one frame. It needs no window, so a test can run the whole engine.
/// </summary>
public sealed class Host : IDisposable
{
    static readonly AsyncLocal<Host?> current = new();

    readonly LoadedScenes scenes;
    readonly ComponentList components = new();
    readonly List<Routine> routines = [];
    readonly List<EngineObject> toDestroy = [];
    float fixedTimeLeft;
    HostedWorld? hosted;
    bool wantsToQuit;
    volatile int quittingThread;
    volatile bool isTakenDown;

    internal readonly Services Services = new();
    internal readonly ObjectBuilds Builds = new();
    internal readonly SpareLists<Component> ComponentLists = new();
    internal readonly NameIndex Names = new();
    internal bool IsAtFrameEnd { get; private set; }

    public Host()
    {
        current.Value = this;
        scenes = new LoadedScenes(this);
        Ui = new UiRoot(this);
    }

    /// <summary>The host whose frame is running, also on the worker tasks that it started. Static methods of the game use it.</summary>
    public static Host? Current => current.Value;

    public GameTime Time { get; } = new();

    /// <summary>The game's random numbers. Set a seeded generator to make runs repeat.</summary>
    public Random Random { get; set; } = Random.Shared;

    /// <summary>The random numbers of the running host, for static methods.</summary>
    public static Random CurrentRandom => Current?.Random ?? Random.Shared;

    /// <summary>
    /// Whether two runs with the same seed are alike. Work that otherwise runs beside the frames, or is spread over them by the clock, is
    /// then done within the frame. That makes frames uneven, so it is for tests and benchmarks only.
    /// </summary>
    public bool IsRepeatable { get; set; }

    public Tweens Tweens { get; } = new();
    public InputSystem Input { get; } = new();
    public UiRoot Ui { get; }
    public LogLines LogLines { get; } = new();
    public Web Web { get; } = new();
    public bool HasQuit => quittingThread != 0;

    /// <summary>
    /// Whether the caller must not touch the scenes any more. Worker tasks may go on after the game has ended. While the host quits, only
    /// the thread that removes the scenes may still use them, and afterwards none.
    /// </summary>
    public bool IsClosed => isTakenDown || HasQuit && quittingThread != Environment.CurrentManagedThreadId;

    /// <summary>The world of entities that is updated within this host's frames, or null.</summary>
    public EntityWorld? EntityWorld
    {
        get => hosted?.World;
        set => hosted = value is null ? null : new HostedWorld(this, value);
    }

    /// <summary>Measures what the parts of a frame cost, for example for ./bench smooth. Usually null.</summary>
    public IFrameWatch? Watch { get; set; }

    /// <summary>Called before the first fixed step of a frame that has any.</summary>
    public event Action? FixedStepsBegin;

    /// <summary>Called in every frame after its fixed steps, before EachFrame.</summary>
    public event Action? FixedStepsEnd;

    /// <summary>Called after all FixedStep calls of a step. The physics world subscribes to it.</summary>
    public event Action<float>? PhysicsStep;

    /// <summary>Called at the end of the frame, after destruction. Sound subscribes to it.</summary>
    public event Action? FrameEnded;

    // ---- one frame ----

    /// <summary>
    /// Runs one frame: time, input, first frames, the fixed steps (each with FixedStep, physics and its contact calls), first frames of
    /// components that were just enabled, EachFrame, tweens, routines, LateFrame, end-of-frame routines, destruction, interface, sound. The
    /// caller then draws the picture. The systems of the <see cref="EntityWorld"/> run between these: see <see cref="HostedWorld"/>.
    /// </summary>
    public void Step(float seconds)
    {
        if (current.Value != this)
            current.Value = this;
        Time.Advance(seconds);
        Input.BeginFrame(Time.UnscaledDelta);
        Watch?.Done("input");
        scenes.BeginFrame();
        Watch?.Done("scene loads");
        components.RunFirstFrames(this);
        fixedTimeLeft += Time.Delta;
        // The entities measure the speeds of scene objects here. That must come before FixedStepsBegin, which moves bodies from where they
        // were last drawn to the result of the last fixed step. It does so only in frames that have a step, so speeds that were measured
        // later would flicker.
        hosted?.BeforeFixedSteps(Time.Delta, CountStepsDue());
        if (fixedTimeLeft >= Time.FixedDelta)
            FixedStepsBegin?.Invoke();
        Watch?.Done("new colliders");
        for (; fixedTimeLeft >= Time.FixedDelta; fixedTimeLeft -= Time.FixedDelta)
        {
            components.CallFixedStep(this);
            hosted?.BeforeSolver(Time.FixedDelta);
            PhysicsStep?.Invoke(Time.FixedDelta);
            Watch?.Done("physics");
            hosted?.AfterSolver();
        }
        FixedStepsEnd?.Invoke();
        hosted?.AfterFixedSteps();
        components.RunFirstFrames(this);
        components.CallEachFrame(this);
        Tweens.Advance(Time);
        Watch?.Done("tweens");
        ResumeRoutines(atFrameEnd: false);
        components.CallLateFrame(this);
        IsAtFrameEnd = true;
        ResumeRoutines(atFrameEnd: true);
        IsAtFrameEnd = false;
        DestroyMarked();
        components.DropSwitchedOff();
        Watch?.Done("destruction");
        hosted?.Present();
        Ui.Refresh();
        Watch?.Done("interface");
        scenes.EndFrame();
        Watch?.Done("scene loads");
        FrameEnded?.Invoke();
        if (wantsToQuit)
            Quit();
    }

    /// <summary>Counts with the same subtractions as the loop over the steps. A division would be rounded differently.</summary>
    int CountStepsDue()
    {
        var steps = 0;
        for (var left = fixedTimeLeft; left >= Time.FixedDelta; left -= Time.FixedDelta)
            steps++;
        return steps;
    }

    /// <summary>
    /// The time since the last fixed step, as a share of a step. Moving objects are drawn at this share of the way between their last two
    /// poses.
    /// </summary>
    public float FixedStepFraction => Math.Clamp(fixedTimeLeft / Time.FixedDelta, 0, 1);

    void ResumeRoutines(bool atFrameEnd)
    {
        for (int i = 0, n = routines.Count; i < n; i++)
        {
            if (routines[i].WaitsForFrameEnd != atFrameEnd)
                continue;
            routines[i].Step(this);
            Watch?.Done(routines[i].Kind);
        }
        if (atFrameEnd)
            routines.RemoveAll(static r => r.IsDone);
    }

    void DestroyMarked()
    {
        for (var i = 0; i < toDestroy.Count; i++)
        {
            if (toDestroy[i] is SceneObject o)
                o.DestroyNow();
            else
                ((Component)toDestroy[i]).DestroyNow();
        }
        toDestroy.Clear();
    }

    // ---- scenes ----

    public List<Scene> Scenes => scenes.All;
    public Scene? ActiveScene => scenes.Active;
    internal Scene LastingScene => scenes.Lasting;

    public event Action<Scene>? SceneLoaded { add => scenes.Loaded += value; remove => scenes.Loaded -= value; }
    public event Action<Scene>? SceneUnloaded { add => scenes.Unloaded += value; remove => scenes.Unloaded -= value; }

    public event Action<Scene?, Scene?>? ActiveSceneChanged
    {
        add => scenes.ActiveChanged += value;
        remove => scenes.ActiveChanged -= value;
    }

    /// <summary>
    /// Sets how a scene is filled. <see cref="Load(string, bool)"/> and <see cref="StartLoad"/> can then load it by its name.
    /// </summary>
    public void DefineScene(string name, Action<Scene> fill) => scenes.Define(name, fill);

    public bool KnowsScene(string name) => scenes.Knows(name);

    public Scene Load(string name, bool additive = false) => scenes.Load(name, additive);

    public Scene Load(string name, Action<Scene> fill, bool additive = false)
    {
        DefineScene(name, fill);
        return Load(name, additive);
    }

    public SceneLoad StartLoad(string name, bool additive = false) => scenes.StartLoad(name, additive);

    public void SetActiveScene(Scene? scene) => scenes.SetActive(scene);

    public void Unload(Scene scene) => scenes.Unload(scene);

    // ---- finding ----

    /// <summary>The first object of that name in any loaded scene. A slash in the name has no special meaning.</summary>
    public SceneObject? Find(string name, bool includeInactive = false) => Names.Find(name, includeInactive);

    public IEnumerable<T> FindAll<T>(bool includeInactive = false) where T : class =>
        Scenes.SelectMany(s => s.Roots).SelectMany(o => o.GetInChildren<T>(includeInactive));

    /// <summary>The one object of this type that belongs to the host, or null. Safe on all threads.</summary>
    public T? Service<T>() where T : class => Services.Get<T>();

    /// <summary>The one object of this type. If none has been set, it is created with its defaults.</summary>
    public T ServiceOrNew<T>() where T : class, new() => Services.GetOrNew<T>();

    /// <summary>The one object of this type. If none has been set, the given method creates it.</summary>
    public T ServiceOrNew<T>(Func<Host, T> create) where T : class => Services.GetOrNew(this, create);

    public void SetService<T>(T? service) where T : class => Services.Set(service);

    // ---- callbacks ----

    /// <summary>An error in one component's callback is logged with its name and does not stop the frame.</summary>
    internal void Guard(SceneComponent component, Action<SceneComponent> call)
    {
        try
        {
            call(component);
        }
        catch (Exception e)
        {
            Log.Error($"{component.GetType().Name} on '{component.Object.Name}' failed: {e}");
        }
    }

    internal void Register(SceneComponent component) => components.Add(component);

    internal void NoteSwitchedOff() => components.NoteSwitchedOff();

    internal void Add(Routine routine) => routines.Add(routine);

    /// <summary>Runs a routine that belongs to no component.</summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        var routine = new Routine(steps, null);
        routine.Step(this);
        if (!routine.IsDone)
            routines.Add(routine);
        return routine;
    }

    internal void DestroyAtFrameEnd(EngineObject o)
    {
        if (!o.IsDestroyed)
            toDestroy.Add(o);
    }

    // ---- the app ----

    /// <summary>Call it with true when the window is minimised or loses the focus, and with false when it comes back.</summary>
    public void Pause(bool paused)
    {
        IsInBackground = paused;
        components.CallOfApp(this, paused ? static c => c.AppPaused(true) : static c => c.AppPaused(false));
    }

    public bool IsInBackground { get; private set; }

    /// <summary>Quits at the end of the running or next frame, so it can be called within one, as by a button.</summary>
    public void QuitAfterFrame() => wantsToQuit = true;

    public void Quit()
    {
        if (HasQuit)
            return;
        quittingThread = Environment.CurrentManagedThreadId;
        if (current.Value != this)
            current.Value = this;
        components.CallOfApp(this, static c => c.AppQuitting());
        scenes.UnloadAll();
        Services.DisposeAll();
        EntityWorld?.Dispose();
        EntityWorld = null;
        Web.Dispose();
        isTakenDown = true;
        current.Value = null;
    }

    public void Dispose() => Quit();
}
