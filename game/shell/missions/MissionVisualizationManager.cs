namespace Streethaul.Shell;

/// <summary>Runs one mission inside the drive scene.</summary>
public sealed class MissionVisualizationManager : SceneComponent
{
    /// <summary>The drive's, while it is loaded.</summary>
    public static MissionVisualizationManager? instance =>
        Host.Current?.Service<MissionVisualizationManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    /// <summary>Ends the run as failed.</summary>
    public void TerminateMission(eMissionTerminationTrigger reason) { }
}
