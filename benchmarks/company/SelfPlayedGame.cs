using System.Diagnostics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>
/// A game without a window that plays by itself. It runs many times faster than real time while the truck drives, and in real time
/// while the map is being loaded.
/// </summary>
sealed class SelfPlayedGame : IDisposable
{
    public const float FrameTime = 1 / 30f;

    /// <summary>
    /// A picture is taken after this many frames, although nobody sees it. Without pictures, the list of changed meshes would grow.
    /// </summary>
    const int FramesToAPicture = 30;

    readonly PictureTaker taker = new();
    readonly CompanyPilot pilot;

    public readonly Host Host = new();
    public readonly List<JobRecord> Jobs = [];

    /// <param name="level">The company's level. At a higher level, there are also longer jobs, and jobs with other trailers.</param>
    public SelfPlayedGame(eLocation city, int seed, int level = 1)
    {
        // The game does this while the player reads the title. Without it, the first drive would load for three seconds longer.
        Sounds.Prepare();
        EarlyCompiler.Start(beginsInSample: false)?.Join();
        Host.Random = new SeededRandom(seed);
        PilotSettings.Of(Host).IsOn = true;
        PilotSettings.Of(Host).JobEnded += Jobs.Add;
        Scenes.Define(Host);
        Servers.Connect(Host);
        Fonts.Load(Host);
        Host.Load(Scenes.Title);
        pilot = Host.FindAll<CompanyPilot>().Single();
        pilot.Enabled = false;
        StepUntil(() => Game.Instance is { initialized: true } && !Player.playerCacheData.missionValidationRunning);
        if (level > 1)
            Player.GeneralOperations.Player_AddReward(eReward.XP, Player.Levels.XP_GetLevelRequiredXPSum(level));
        MoveTo(city);
    }

    public Player Player => Game.Instance.Player;

    /// <summary>Whether the game has logged that a screen is stuck or the truck is lost.</summary>
    public bool IsStuck => Array.Exists(Host.LogLines.Errors, static e => e.StartsWith("The game is stuck"));

    /// <summary>Call it only before the first job, or after <see cref="FinishJob"/>.</summary>
    public void MoveTo(eLocation city)
    {
        Player.GeneralOperations.Player_UnlockLocation(city);
        Player.missionData.locationChangeTimer.Stop();
        if (!Player.GeneralOperations.Player_ChangeLocation(city))
            Player.Missions.Mission_ForceRefresh();
        StepUntil(() => !Player.playerCacheData.missionValidationRunning);
    }

    /// <summary>After a job: takes the reward, and waits in the garage until everything has finished.</summary>
    public void FinishJob()
    {
        StepUntil(() => Game.Instance.uiOperations is { UI_ActiveScreen: UIGarageHud, UI_IsAnyElementInTransition: false } || IsStuck);
        pilot.Enabled = false;
        StepUntil(() => !WaitsForMap());
    }

    /// <summary>Plays one job. Returns null if the game is stuck.</summary>
    /// <param name="isStored">If true, the pilot takes the one job that each city always has, and that never changes.</param>
    public JobRecord? PlayJob(bool onPreparedRoute, Action? eachFrame = null, int leastTiles = 0, bool isStored = false)
    {
        pilot.canTake = job =>
            (job.allRouteTileIDs?.Length ?? 0) >= leastTiles && (!isStored || job.Id == PlayerMissionOperations.TestMissionId);
        if (leastTiles > 0)
            OfferLongJob(leastTiles);
        MachineSettings.Of(Host).PreparesRouteOnce = onPreparedRoute;
        pilot.Enabled = true;
        var before = Jobs.Count;
        StepUntil(() => Jobs.Count > before || Host.Time.FrameCount % 100 == 0 && IsStuck, eachFrame);
        if (Jobs.Count == before)
            return null;
        Figures.Note($"{Jobs[^1]}");
        foreach (var mishap in Jobs[^1].Mishaps)
            Figures.Note($"    {mishap}");
        return Jobs[^1];
    }

    /// <summary>
    /// Adds a job with so many tiles to the offers. Such jobs are rare: the game may offer none for more than ten minutes.
    /// </summary>
    void OfferLongJob(int leastTiles)
    {
        const int atOnce = 10;
        // The pilot takes no kind of job again before it has tried the others.
        var farthest = Player.Missions.Mission_GetAllAccessible()
            .Where(kind => !Player.missionData.completedMissions.Exists(done => done.Id == kind.id))
            .MaxBy(static kind => kind.maxDistance_KM)!;
        var start = Player.missionData.missionStartingTile;
        Mission? found = null;
        while (found is null)
        {
            List<Mission> jobs = [.. Enumerable.Range(0, atOnce).Select(_ => Player.Missions.Mission_Create(start, farthest))];
            var validation = Host.StartRoutine(Player.ServerOperations.ValidateMissionTiles(jobs, revalidateAll: false));
            StepUntil(() => validation.IsDone);
            found = jobs.Find(job => job.IsValidated && job.allRouteTileIDs!.Length >= leastTiles);
        }
        Player.missionData.availableMissions.Add(found);
    }

    public void StepUntil(Func<bool> isDone, Action? eachFrame = null)
    {
        while (!isDone())
        {
            var start = Stopwatch.GetTimestamp();
            Host.Step(FrameTime);
            if (Host.Time.FrameCount % FramesToAPicture == 0)
                taker.Take(Host);
            eachFrame?.Invoke();
            var rest = TimeSpan.FromSeconds(FrameTime) - Stopwatch.GetElapsedTime(start);
            if (rest > TimeSpan.Zero && WaitsForMap())
                Thread.Sleep(rest);
        }
    }

    static bool WaitsForMap()
    {
        var isBuilding = ThreadPool.PendingWorkItemCount > 0 || TileDataRequester.Instance.onCooldown;
        TileData.ForAllTiles((Tile tile) => isBuilding |= !tile.IsFurnished);
        return isBuilding || UILoadingScreen.Instance is { CurrentState: not UILoadingScreen.State.Hidden }
            || Game.Instance is not { initialized: true, Player.playerCacheData.missionValidationRunning: false };
    }

    public void Dispose() => Host.Dispose();
}
