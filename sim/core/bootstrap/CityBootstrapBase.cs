/*
 * Runs the start-up as one routine spread over frames, which StartInitilization launches, called
 * either by a loader or at the end of the first frame. A subclass supplies the commands, and Start
 * holds the order of everything else. Initializers run in one go without a pause between them,
 * while each command is polled once per frame until its task completes. Try and Begin catch the
 * exceptions of single steps, so that one failing step doesn't end the routine.
 */
using System.Collections;
using Streethaul.Sim.Culling;

namespace Streethaul.Sim;

/// <summary>
/// Starts a city in this order: initializers create the systems, commands spawn pedestrians and cars, late
/// initializers do what must wait for both, such as turning the sound on. A failure is logged, and the start-up continues.
/// </summary>
public abstract class CityBootstrapBase : SceneBootstrapBase
{
    const float InitializersShare = 0.5f, CommandsBegin = 0.6f, CommandsEnd = 0.95f;

    /// <summary>
    /// Is never reset, so an instance starts at most once, even if a loader calls while
    /// StartAtFrameEnd is still waiting.
    /// </summary>
    bool launched;

    /// <summary>Whether each step is written to the log.</summary>
    public bool logging;

    /// <summary>Whether the city starts by itself. Otherwise a loader starts it.</summary>
    public bool autoBootstrap;
    public NetworkStatusProvider? networkStatusProvider;

    /// <summary>The initializers run in this order.</summary>
    public List<InitializerBase> Initializers { get; } = [];

    public override float Progress { get; protected set; }

    protected List<IBootstrapCommand> Commands { get; } = [];
    /// <summary>
    /// Without a provider, the city counts as single player and as server at once.
    /// </summary>
    protected bool Singleplayer => networkStatusProvider?.GetStatus().Singleplayer ?? true;
    protected bool Server => networkStatusProvider?.GetStatus().IsServer ?? true;

    public override void StartInitilization()
    {
        if (launched)
        {
            Log.Info("SceneBootstrapBase. Warning, attempt to start bootstrap twice");
            return;
        }
        launched = true;
        StartRoutine(Start());
    }

    /// <summary>Fills <see cref="Commands"/>. Called before any initializer runs.</summary>
    protected abstract void InitCommands();

    protected override void FirstFrame()
    {
        if (autoBootstrap)
            StartRoutine(StartAtFrameEnd());
    }

    protected override void TurnedOff()
    {
        // The start may not have got as far as the initializers yet, so Dispose must also cope
        // with one that was never initialized.
        foreach (var initializer in Initializers)
            Try(initializer, initializer.Dispose);
    }

    protected void Report(string text)
    {
        if (logging)
            Log.Info(text);
    }

    IEnumerator StartAtFrameEnd()
    {
        yield return FrameEnd.Wait;
        StartInitilization();
    }

    IEnumerator Start()
    {
        var settings = DefaultWorldHolder.Of(Host).Entities.Query().All<CullSystemConfigReference>();
        InitCommands();
        foreach (var initializer in Initializers.OfType<IPreInitializer>())
            Try(initializer, initializer.PreInitialize);
        // There is no time limit: until an entity has the component, neither Initialize nor any
        // command runs, and Progress stays at 0.
        while (settings.IsEmpty)
            yield return null;
        RunInitializers();
        RaiseEntityLoaded();
        yield return RunCommands();
        Progress = CommandsEnd;
        RaiseCompleteBootstrap();
        yield return new WaitSeconds(0.1f);
        foreach (var initializer in Initializers.OfType<ILateInitializer>())
            Try(initializer, initializer.LateInitialize);
        Progress = 1;
        RaiseCompleteBootstrap();
        MissingSettings.Report(DefaultWorldHolder.Of(Host));
    }

    void RunInitializers()
    {
        var status = networkStatusProvider?.GetStatus() ?? new SceneNetworkStatus();
        foreach (var initializer in Initializers)
        {
            Report($"{initializer.GetType().Name} begins");
            initializer.NetworkStatus = status;
            // A host that is both client and server gets InitClient and then Initialize, a pure
            // client only InitClient, and single player only Initialize. With neither flag set, it
            // counts as a client.
            var isClient = !status.Singleplayer && (status.IsClient || !status.IsServer);
            if (isClient)
                Try(initializer, initializer.InitClient);
            if (!isClient || status.IsServer)
                Try(initializer, initializer.Initialize);
            Progress += InitializersShare / Initializers.Count;
        }
    }

    IEnumerator RunCommands()
    {
        Progress = CommandsBegin;
        // The extra step leaves a gap before CommandsEnd, which Start sets afterwards: with 6
        // commands a step is 0.05, and the last one ends at 0.9.
        var step = (CommandsEnd - CommandsBegin) / (Commands.Count + 1);
        for (var i = 0; i < Commands.Count; i++)
        {
            Report($"{Commands[i].GetType().Name} begins");
            var task = Begin(Commands[i]);
            while (!task.IsCompleted)
                yield return null;
            if (task.Exception is { } failure)
                Log.Error($"{Commands[i].GetType().Name} failed: {failure.InnerException}");
            Progress = CommandsBegin + step * (i + 1);
        }
    }

    static Task Begin(IBootstrapCommand command)
    {
        // A command that throws before it returns a task yields a failed task instead, so
        // RunCommands logs both sorts of failure in one place.
        try
        {
            return command.Execute();
        }
        catch (Exception e)
        {
            return Task.FromException(e);
        }
    }

    static void Try(object part, Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Error($"{part.GetType().Name} failed: {e}");
        }
    }
}
