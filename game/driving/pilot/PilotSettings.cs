namespace Streethaul.Driving;

/// <summary>Whether the trucks of a game drive by themselves. It must be set before a scene is loaded.</summary>
public sealed class PilotSettings
{
    public bool IsOn { get; set; }

    public event Action<JobRecord>? JobEnded;

    public static PilotSettings Of(Host host) => host.ServiceOrNew<PilotSettings>();

    internal void ReportJob(JobRecord record) => JobEnded?.Invoke(record);
}
