using System.Collections;

namespace Streethaul.Sim;

/// <summary>Settings whose baked entity is loaded some time after the start.</summary>
public abstract class RuntimeConfigAwaiter : RuntimeEntityConfigBase
{
    protected bool RecreateOnStart { get; private set; }

    /// <param name="recreateOnStart">Whether the component's current values replace the baked settings.</param>
    public virtual void Initialize(bool recreateOnStart) => RecreateOnStart = recreateOnStart;
}

/// <summary>Waits for the entity that carries <typeparamref name="T"/>.</summary>
public abstract class RuntimeConfigAwaiter<T> : RuntimeConfigAwaiter where T : struct
{
    const float MaxAwaitTime = 4; // seconds of game time

    double finishSearchTime;
    Query? query;

    bool CanRecreate => !query!.IsEmpty;

    public override void Initialize(bool recreateOnStart)
    {
        base.Initialize(recreateOnStart);
        if (query is null)
            query = Entities.Query().All<T>();
        else
            Log.Info($"{GetType().Name} was already initialized.");
        if (CanRecreate)
            TryToRecreateConfig();
        else
            StartRoutine(WaitForEntityLoad());
    }

    IEnumerator WaitForEntityLoad()
    {
        finishSearchTime = Host.Time.Now + MaxAwaitTime;
        while (!CanRecreate)
        {
            yield return FrameEnd.Wait;
            if (Host.Time.Now < finishSearchTime)
                continue;
            if (!IgnoreExist)
                Log.Info($"Config {Object.Name}, {typeof(T).Name} not found");
            yield break;
        }
        TryToRecreateConfig();
    }

    void TryToRecreateConfig()
    {
        SetEntity(query!.ToArray()[0]);
        if (RecreateOnStart)
            UpdateConfig();
    }
}
