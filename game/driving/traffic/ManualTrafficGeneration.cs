using System.Collections;
using System.Text.Json;
using Streethaul.Splines;

namespace Streethaul.Driving;

/// <summary>
/// Gives the traffic roads from numbered files instead of the map's, and removes them again, one file after the other.
/// </summary>
public sealed class ManualTrafficGeneration : SceneComponent
{
    const string savePath = "/roadData";
    const float Pause = 0.5f; // seconds between two files

    /// <summary>The traffic's handle for the roads of each file, needed to remove them.</summary>
    public readonly Dictionary<int, object> tileGeneratedTrafficPaths = [];
    public AllRoads? savedRoads;

    /// <summary>Set it to remove the roads at <see cref="trafficTileIndex"/>. It is reset afterwards.</summary>
    public bool disposeTraffic;

    /// <summary>Folder of the files; null for the player's own folder.</summary>
    public string? folder;
    public int roadDataIndex, maxIndex = 4, trafficTileIndex;

    ITrafficRoads? Traffic => Host.Service<ITrafficRoads>();

    public void CreateTraffic() => StartRoutine(Create(savedRoads));

    IEnumerator Create(AllRoads? roads)
    {
        while (Traffic is not { IsReady: true, InProgress: false })
            yield return null;
        var index = trafficTileIndex++;
        if (tileGeneratedTrafficPaths.ContainsKey(index) || roads is not { allRoads.Count: > 0 })
            yield break;
        tileGeneratedTrafficPaths[index] = Traffic!.CreateRoads(() => new TrafficStreets([.. roads.allRoads.Select(r => r.Points)]));
    }

    protected override void EachFrame()
    {
        savedRoads?.Draw(Color.White);
        if (!disposeTraffic || Traffic is { InProgress: true })
            return;
        disposeTraffic = false;
        Remove(trafficTileIndex--);
    }

    void Remove(int index)
    {
        if (tileGeneratedTrafficPaths.Remove(index, out var roads))
            Traffic?.RemoveRoads(roads);
    }

    // ---- all files ----

    public void LoadAll() => StartRoutine(LoadOneAfterTheOther());

    IEnumerator LoadOneAfterTheOther()
    {
        for (var i = 0; i < maxIndex; i++, roadDataIndex++)
        {
            Load();
            CreateTraffic();
            yield return WaitForTraffic();
            yield return null;
        }
    }

    public void KillAllTraffic() => StartRoutine(RemoveOneAfterTheOther());

    IEnumerator RemoveOneAfterTheOther()
    {
        for (var i = 0; i <= maxIndex; i++, trafficTileIndex--)
        {
            while (Traffic is { InProgress: true })
                yield return null;
            Remove(trafficTileIndex);
            yield return WaitForTraffic();
        }
    }

    IEnumerator WaitForTraffic()
    {
        while (Traffic is { InProgress: true })
            yield return null;
        yield return new WaitSeconds(Pause);
    }

    // ---- one file ----

    /// <summary>If the file can't be read, the roads that were loaded before stay.</summary>
    public void Load()
    {
        var file = $"{folder ?? Host.Service<PersistentFolder>()?.Path}{savePath}{roadDataIndex}.json";
        if (!File.Exists(file))
        {
            Log.Info("Save file not found!");
            return;
        }
        try
        {
            savedRoads = AllRoads.Read(file);
            DeleteDuplicateRoads();
        }
        catch (Exception e) when (e is JsonException or IOException)
        {
            Log.Error(e.Message);
        }
    }

    public void Unload() => savedRoads = null;

    public void DeleteDuplicateRoads()
    {
        if (savedRoads is not { allRoads: { Count: > 0 } roads })
        {
            Log.Info("No roads loaded to delete.");
            return;
        }
        var kept = new List<PackedRoad>();
        foreach (var road in roads)
            if (!kept.Exists(road.IsSameAs))
                kept.Add(road);
        savedRoads.allRoads = kept;
        Log.Info($"<color=green>Cleanup Complete:</color> Removed <b>{roads.Count - kept.Count}</b> duplicate roads. "
            + $"<b>{kept.Count}</b> unique roads remaining.");
    }
}
