using System.Diagnostics;

namespace Streethaul.Driving;

/// <summary>Logs the result of each job while the game plays by itself.</summary>
public sealed class JobLog : SceneComponent
{
    readonly Stopwatch loadingTime = new();

    /// <summary>The record of the running job, from the moment its drive begins to load until its result is shown.</summary>
    public JobRecord? Current { get; private set; }

    static Player Player => Game.Instance.Player;

    protected override void Wake() => Host.SetService(this);

    protected override void EachFrame()
    {
        if (Game.Instance is not { initialized: true })
            return;
        if (Current is null)
            BeginWithDrive();
        else if (Game.Instance.uiOperations.UI_ActiveScreen is UIMissionEnd or UIGarageHud && !IsDriveLoading)
            End(Current);
        else if (loadingTime.IsRunning)
            MeasureLoading(Current);
        else if (MissionVisualizationManager.instance is { terminating: false })
            Current.DriveSeconds += Host.Time.Delta;
    }

    static bool IsDriveLoading => TruckSceneManager.Instance.currentLoadingScene == nameof(GameScene.Vaduv);

    void BeginWithDrive()
    {
        if (!IsDriveLoading || Player.Missions.Mission_GetActive() is not { } job)
            return;
        var city = LocationData.Location_GetDefinition(Player.missionData.currentLocation)?.locationName ?? "";
        Current = new JobRecord(job, city, MachineSettings.Of(Host).WantsPreparedRoute);
        loadingTime.Restart();
    }

    void MeasureLoading(JobRecord record)
    {
        record.LoadingSeconds = loadingTime.Elapsed.TotalSeconds;
        if (UILoadingScreen.Instance?.CurrentState == UILoadingScreen.State.FadingOut)
            loadingTime.Stop();
    }

    void End(JobRecord record)
    {
        Current = null;
        using var process = Process.GetCurrentProcess();
        record.IsDelivered = record.Job.isCompleted;
        record.Hits = record.Job.stats.collisionCount;
        record.Level = Player.levelData.Level;
        record.Megabytes = GC.GetTotalMemory(forceFullCollection: true) / 1e6;
        record.PeakMegabytes = process.PeakWorkingSet64 / 1e6;
        Log.Info($"job {record}");
        foreach (var mishap in record.Mishaps)
            Log.Info($"    {mishap}");
        PilotSettings.Of(Host).ReportJob(record);
    }
}
