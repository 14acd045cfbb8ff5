using System.Diagnostics;
using System.Text.Json;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Starts the real game repeatedly and kills its process without warning: every second time while it saves, otherwise at a random moment on
/// the way from the start to the road. Each start has a delivered job that is not yet paid, so that a lost or doubled payment is noticed.
/// </summary>
static class KillReport
{
    const int Kills = 50;
    const double LatestSeconds = 15, LongestWaitSeconds = 120;

    public static void Run()
    {
        if (!OperatingSystem.IsLinux())
        {
            Figures.Note("This report needs Linux: elsewhere the game would use your own saved data.");
            return;
        }
        var home = Directory.CreateTempSubdirectory("streethaul-kills").FullName;
        var company = new Company(Path.Combine(home, "Streethaul"));
        var random = new Random();
        var lost = 0;
        var inSave = 0;
        var paid = 0;
        for (var kill = 1; kill <= Kills; kill++)
        {
            company.DeliverUnlessUnpaid();
            var started = DateTime.UtcNow;
            var seconds = PlayAndKill(home, company, random, waitsForSave: kill % 2 == 0);
            var wasSaving = company.HasHalfSaveSince(started);
            var fault = company.Fault();
            lost += fault is null ? 0 : 1;
            inSave += wasSaving ? 1 : 0;
            paid += company.IsPaid ? 1 : 0;
            if (fault is not null)
                Figures.Note($"kill {kill} after {seconds:F2} s: {fault}");
        }
        Figures.Note($"{Kills} kills, {paid} of them after the payment was saved");
        Figures.Show("kills that damaged the company", lost, 0, "");
        Figures.AtLeast("kills that interrupted a save", inSave, 1, "");
        Directory.Delete(home, recursive: true);
    }

    static double PlayAndKill(string home, Company company, Random random, bool waitsForSave)
    {
        string[] words = [typeof(DoomedGame).Assembly.Location, DoomedGame.Argument, company.Folder];
        var start = new ProcessStartInfo("dotnet", words) { RedirectStandardError = true };
        start.Environment["XDG_DATA_HOME"] = home;
        start.Environment["SDL_VIDEO_DRIVER"] = "offscreen";
        start.Environment["ALSOFT_DRIVERS"] = "null";
        using var saving = new ManualResetEventSlim();
        using var watcher = new FileSystemWatcher(company.Folder, "*.new") { EnableRaisingEvents = true };
        watcher.Changed += (_, _) => saving.Set();
        using var game = Process.Start(start)!;
        var said = game.StandardError.ReadToEndAsync();
        var clock = Stopwatch.StartNew();
        if (!waitsForSave)
            Thread.Sleep(TimeSpan.FromSeconds(random.NextDouble() * LatestSeconds));
        else if (saving.Wait(TimeSpan.FromSeconds(LongestWaitSeconds)))
            Thread.SpinWait(random.Next(50_000));
        if (game.HasExited)
            throw new InvalidOperationException($"The game ended by itself: {said.Result}");
        game.Kill();
        game.WaitForExit();
        return clock.Elapsed.TotalSeconds;
    }

    /// <summary>The saved company, which is checked between the starts of the game.</summary>
    sealed class Company(string folder)
    {
        (int Cash, int Xp, int Level) expected;

        public string Folder => folder;
        public bool IsPaid { get; private set; } = true;

        public bool HasHalfSaveSince(DateTime time) =>
            Directory.EnumerateFiles(folder, "*.new").Any(file => File.GetLastWriteTimeUtc(file) > time);

        /// <summary>Delivers the next job. While a job is unpaid, the next start gets the folder exactly as the kill left it.</summary>
        public void DeliverUnlessUnpaid()
        {
            if (!IsPaid)
                return;
            using (Start(folder))
            {
                var jobs = Game.Instance.Player.Missions;
                jobs.Mission_DeactivateCurrent();
                jobs.Mission_AddTestMission(out var stored);
                jobs.Mission_ActivateMission(stored);
                jobs.Mission_SetActiveComplete(new MissionStats());
            }
            expected = RestartWithCopy().Owned;
        }

        public string? Fault()
        {
            var (owned, trouble) = RestartWithCopy();
            return trouble ?? UnreadableSettings() ?? (owned == expected ? null : $"cash, XP and level are {owned}, not {expected}");
        }

        /// <summary>Checks the files of settings, which the game writes all the time until it is killed.</summary>
        string? UnreadableSettings()
        {
            foreach (var file in Directory.GetFiles(folder, "*.json"))
                try
                {
                    JsonDocument.Parse(File.ReadAllBytes(file)).Dispose();
                }
                catch (JsonException e)
                {
                    return $"{Path.GetFileName(file)} is damaged: {e.Message}";
                }
            return null;
        }

        /// <summary>Starts the game with a copy of the folder, so that the folder itself stays as the kill left it.</summary>
        ((int, int, int) Owned, string? Trouble) RestartWithCopy()
        {
            var copy = Directory.CreateTempSubdirectory("streethaul-copy").FullName;
            foreach (var file in Directory.GetFiles(folder))
                File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
            try
            {
                using var host = Start(copy);
                var player = Game.Instance.Player;
                IsPaid = Game.Instance.gameCache.GetCache<MissionCollectCache>(ePlayerDataCache.CollectMissionCache)!.gainedXP == 0;
                var trouble = host.LogLines.Errors.Concat(host.LogLines.Of(LogLevel.Warning))
                    .FirstOrDefault(line => line.StartsWith("[Save]") || line.Contains(copy));
                return ((player.Resources.Resource_Get(eResource.Coins), player.levelData.XPAmount, player.levelData.Level), trouble);
            }
            finally
            {
                Directory.Delete(copy, recursive: true);
            }
        }

        static Host Start(string folder)
        {
            var host = new Host();
            host.SetService(new PersistentFolder(folder));
            Scenes.Define(host);
            Servers.Connect(host);
            host.Load(Scenes.Title);
            while (Game.Instance is not { initialized: true })
                host.Step(0.02f);
            return host;
        }
    }
}
