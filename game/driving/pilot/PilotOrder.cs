namespace Streethaul.Driving;

/// <summary>Whether the trucks of a host drive by themselves. Whoever starts the game says so before it loads a scene.</summary>
public sealed class PilotOrder
{
    public bool IsOn { get; set; }

    public event Action<JobRecord>? JobEnded;

    public static PilotOrder Of(Host host) => host.ServiceOrNew<PilotOrder>();

    internal void Tell(JobRecord record) => JobEnded?.Invoke(record);
}
