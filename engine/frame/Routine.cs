using System.Collections;

namespace Streethaul.Engine;

/// <summary>A condition that a routine can wait for by yielding it.</summary>
public interface IWait
{
    /// <summary>Whether the wait has ended. Called once a frame.</summary>
    bool IsOver(Host host);
}

/// <summary>
/// A function that runs over several frames. It may yield null (goes on in the next frame), a nested routine
/// (IEnumerator), a running <see cref="Routine"/>, an <see cref="IWait"/> or a worker <see cref="Task"/>. When a nested
/// routine ends, its caller goes on in the same step.
/// </summary>
public sealed class Routine
{
    readonly Stack<IEnumerator> stack = new();
    readonly SceneComponent? owner;
    object? waitingFor;

    internal Routine(IEnumerator steps, SceneComponent? owner)
    {
        stack.Push(steps);
        this.owner = owner;
        Kind = steps.GetType();
    }

    public bool IsDone { get; private set; }
    internal Type Kind { get; }
    internal bool WaitsForFrameEnd => waitingFor is FrameEnd;

    /// <summary>Ends the routine at its current "yield" and runs the "finally" blocks round it.</summary>
    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        if (!isStepping)
            Unwind();
    }

    bool isStepping;

    internal void Step(Host host)
    {
        if (IsDone || isStepping || IsWaiting(host))
            return;
        waitingFor = null;
        isStepping = true;
        try
        {
            Run();
        }
        catch (Exception e)
        {
            IsDone = true;
            Log.Error($"A routine of {owner?.GetType().Name ?? "the host"} failed: {e}");
        }
        finally
        {
            isStepping = false;
            if (IsDone)
                Unwind();
        }
    }

    void Run()
    {
        while (stack.TryPeek(out var top))
        {
            if (!top.MoveNext())
            {
                stack.Pop();
                if (IsDone)
                    return;
                continue;
            }
            if (IsDone)
                return;
            if (top.Current is IEnumerator nested)
            {
                stack.Push(nested);
                continue;
            }
            waitingFor = top.Current;
            if (waitingFor is not Routine { IsDone: true })
                return;
            waitingFor = null;
        }
        IsDone = true;
    }

    bool IsWaiting(Host host) => waitingFor switch
    {
        IWait wait => !wait.IsOver(host),
        Routine routine => !routine.IsDone,
        Task task => !task.IsCompleted,
        _ => false,
    };

    void Unwind()
    {
        while (stack.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception e)
            {
                Log.Error($"A routine of {owner?.GetType().Name ?? "the host"} failed while it was stopped: {e}");
            }
        }
        owner?.Forget(this);
    }
}

/// <summary>Waits in game time, which stops while the game is paused.</summary>
public sealed class WaitSeconds(float seconds) : IWait
{
    float left = seconds;

    public bool IsOver(Host host)
    {
        left -= host.Time.Delta;
        return left <= 0;
    }
}

/// <summary>Waits in real time, which goes on while the game is paused.</summary>
public sealed class WaitRealSeconds(float seconds) : IWait
{
    float left = seconds;

    public bool IsOver(Host host)
    {
        left -= host.Time.UnscaledDelta;
        return left <= 0;
    }
}

public sealed class WaitWhile(Func<bool> condition) : IWait
{
    public bool IsOver(Host host) => !condition();
}

/// <summary>Waits until all LateFrame calls of the current frame are over.</summary>
public sealed class FrameEnd : IWait
{
    public static readonly FrameEnd Wait = new();

    public bool IsOver(Host host) => host.IsAtFrameEnd;
}
