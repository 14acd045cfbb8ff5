using System.Collections;

namespace Streethaul.Sim;

/// <summary>One step of the start-up.</summary>
public interface IBootstrapCommand
{
    Task Execute();
}

/// <summary>A step that takes several frames.</summary>
public abstract class BootstrapRoutineCommandBase(SceneComponent source) : IBootstrapCommand
{
    const float LookAgainAfter = 0.1f; // seconds

    bool completed;

    protected SceneComponent Source => source;

    public virtual Task Execute()
    {
        source.StartRoutine(MainRoutine());
        var done = new TaskCompletionSource();
        source.StartRoutine(Report(done));
        return done.Task;
    }

    protected abstract IEnumerator InternalRoutine();

    /// <summary>A routine that fails counts as completed: the start-up continues without it.</summary>
    protected IEnumerator MainRoutine()
    {
        try
        {
            yield return InternalRoutine();
        }
        finally
        {
            completed = true;
        }
    }

    IEnumerator Report(TaskCompletionSource done)
    {
        while (!completed)
            yield return new WaitRealSeconds(LookAgainAfter);
        done.SetResult();
    }
}
