/*
 * Starts the game in a host, lets it create and validate jobs, and saves one file for each
 * location that has a definition, plus one for the highlighted job. Main creates a single host and
 * passes it to Write, which moves the player to the place and calls Make until a job fits. All
 * calls share that host and the player in Game.Instance, so the jobs are made one after the other.
 */
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.JobTool;

/// <summary>
/// Writes the stored jobs: a short one for each place, so that the player always finds a job there, and another one whose streets can be
/// shown highlighted.
/// </summary>
static class Program
{
    /// <summary>
    /// Limits for the length of a job in metres. Both are allowed: 1500 passes, 1499 does not.
    /// </summary>
    const float Shortest = 1500, Longest = 2500;

    static int Main(string[] words)
    {
        if (words is not [var folder])
        {
            Console.Error.WriteLine("Usage: ./tools/jobs FOLDER");
            return 2;
        }
        using var host = Start();
        foreach (var place in Enum.GetValues<eLocation>())
            if (LocationData.Location_GetDefinition(place) is not null)
                Write(host, place, Path.Combine(folder, StoredJobs.NameFor(place) + ".dat"));
        // The highlighted job starts at the location with the value 0.
        Write(host, default, Path.Combine(folder, PlayerServerOperations.HighlightedJob + ".dat"));
        return 0;
    }

    static Host Start()
    {
        var host = new Host();
        Scenes.Define(host);
        Servers.Connect(host);
        host.Load(Scenes.Title);
        host.Step(0.02f);
        // The validation reported by the player data must end before Write starts its own.
        Wait(host, static () => !Game.Instance.Player.playerCacheData.missionValidationRunning);
        return host;
    }

    /// <summary>
    /// A job that fails validation or has the wrong length is dropped and a new one is made, so
    /// only a fitting job reaches the file.
    /// </summary>
    static void Write(Host host, eLocation place, string file)
    {
        var player = Game.Instance.Player;
        player.GeneralOperations.Player_UnlockLocation(place);
        player.GeneralOperations.Player_SetCurrentLocation(place);
        Mission job;
        do
            job = Make(host, player);
        while (!job.IsValidated || job.totalDistance is < Shortest or > Longest);
        GameSaveLoadOperations.SaveMissionToFile(job, file);
        Console.WriteLine($"{file}: {job.totalDistance:0} m");
    }

    static Mission Make(Host host, Player player)
    {
        var definition = MissionData.Mission_GetDefinition(PlayerMissionOperations.TestMissionId)!;
        var job = player.Missions.Mission_Create(player.missionData.missionStartingTile, definition);
        // The job is returned even if its validation fails. Write checks IsValidated afterwards.
        var preparation = host.StartRoutine(player.ServerOperations.ValidateMissionTiles([job], revalidateAll: false));
        Wait(host, () => preparation.IsDone);
        return job;
    }

    static void Wait(Host host, Func<bool> condition)
    {
        while (!condition())
        {
            host.Step(0.02f);
            Thread.Sleep(1);
        }
    }
}
