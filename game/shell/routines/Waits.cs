namespace Streethaul.Shell;

/// <summary>Waits until a worker task has ended, in whatever way.</summary>
public sealed class WaitForTask(Task task) : IWait
{
    public bool IsOver(Host host) => task.IsCompleted;
}
