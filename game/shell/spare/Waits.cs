namespace Streethaul.Shell;

/// <summary>Waits until a task has completed, failed or was cancelled.</summary>
public sealed class WaitForTask(Task task) : IWait
{
    public bool IsOver(Host host) => task.IsCompleted;
}
