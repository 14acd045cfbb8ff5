using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Creates jobs of each length in every place, and prints how many find no route, how long the others take, and in how many a careful
/// driver would be late.
/// </summary>
static class JobLengthReport
{
    const int Jobs = 60;

    // Mean speeds over a whole job in m/s.
    const float FreeSpeed = 12.5f; // 45 km/h, for a truck that never has to stop
    const float CarefulSpeed = 4.2f; // 15 km/h, for a careful driver in dense traffic

    public static void Run()
    {
        using var host = new Host { Random = new SeededRandom(1) };
        Scenes.Define(host);
        Servers.Connect(host);
        host.Load(Scenes.Title);
        Wait(host, static () => Game.Instance is { initialized: true, Player.playerCacheData.missionValidationRunning: false });
        var player = Game.Instance.Player;
        foreach (var place in Game.Instance.Assets.locationData.Items)
        {
            Figures.Note($"{place.locationName}");
            player.GeneralOperations.Player_UnlockLocation(place.location);
            player.GeneralOperations.Player_SetCurrentLocation(place.location);
            var kinds = Game.Instance.Assets.missionData.Items.OrderBy(kind => kind.playerLevelRequirement);
            foreach (var kind in kinds.DistinctBy(kind => kind.maxDistance_KM))
                Tell(kind, Lengths(host, player, kind));
        }
    }

    static float[] Lengths(Host host, Player player, MissionDefinition kind)
    {
        var jobs =
            Enumerable.Range(0, Jobs).Select(_ => player.Missions.Mission_Create(player.missionData.missionStartingTile, kind)).ToList();
        var preparation = host.StartRoutine(player.ServerOperations.ValidateMissionTiles(jobs, revalidateAll: false));
        Wait(host, () => preparation.IsDone);
        return [.. jobs.Where(job => job.IsValidated).Select(job => job.totalDistance).Order()];
    }

    static void Tell(MissionDefinition kind, float[] metres)
    {
        float Minutes(float share) => metres[(int)(share * metres.Length)] / FreeSpeed / 60;
        var late = metres.Count(length => length / CarefulSpeed > kind.secondsToComplete);
        Figures.Note(
            $"from level {kind.playerLevelRequirement}: {Minutes(0):F1} to {Minutes(0.99f):F1} minutes at 45 km/h, "
            + $"usually {Minutes(0.5f):F1}; a careful driver is late in {late}");
        Figures.Show("  jobs that find no route", 100f * (Jobs - metres.Length) / Jobs, 5, "%");
        if (kind.playerLevelRequirement == 1)
            Figures.Show("a usual first job at 45 km/h", Minutes(0.5f), 5, "min");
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
