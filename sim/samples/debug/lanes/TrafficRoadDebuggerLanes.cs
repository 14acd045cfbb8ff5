using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples.Debug;

/// <summary>Adds lanes to a debugger, and restores references to lanes that were lost.</summary>
public static class TrafficRoadDebuggerLanes
{
    public static void AddPath(this TrafficRoadDebugger debugger, Path? path)
    {
        var (node, lane, index) = GetPathIndexes(path);
        debugger.TrafficSpawnTestInfos.Add(new TrafficSpawnTestInfo
        {
            Path = path,
            RelatedTrafficLightCrossroad = path?.TrafficLightCrossroad,
            HighLight = debugger.highlightPathAfterAdd,
            TrafficNodeIndex = node,
            PathLaneIndex = lane,
            PathIndexInLane = index,
        });
    }

    /// <summary>
    /// The indexes by which a path can be found again in its road piece. All are -1 for a path without a road piece. Lane and place are -1
    /// for a path that leads out of the piece.
    /// </summary>
    public static (int Node, int Lane, int Place) GetPathIndexes(Path? path)
    {
        if (!path.Exists() || !path.SourceTrafficNode.Exists() || path.TrafficLightCrossroad is not { } crossroad)
            return (-1, -1, -1);
        var source = path.SourceTrafficNode;
        return (
            crossroad.TrafficNodes.IndexOf(source),
            source.GetLaneIndexOfPath(path, externalDirection: false),
            source.GetLocalLaneIndexOfPath(path, externalDirection: false));
    }

    /// <summary>Has to be called before the debugger's lanes are displayed.</summary>
    public static void OnInspectorEnabled(this TrafficRoadDebugger debugger)
    {
        debugger.CheckForNullPaths();
        debugger.CheckForNotResolvedPath();
        debugger.CheckForCollection();
    }

    /// <summary>Restores lost references to road pieces and paths. Paths are found by the stored indexes.</summary>
    public static void CheckForNullPaths(this TrafficRoadDebugger debugger)
    {
        foreach (var info in debugger.TrafficSpawnTestInfos)
        {
            if (!info.RelatedTrafficLightCrossroad.Exists())
                info.RelatedTrafficLightCrossroad = debugger.Object.GetInChildren<TrafficLightCrossroad>().FirstOrDefault();
            if (info.Path.Exists() || info.TrafficNodeIndex == -1 || info.PathIndexInLane == -1)
                continue;
            if (info.RelatedTrafficLightCrossroad is not { } crossroad || info.TrafficNodeIndex >= crossroad.TrafficNodes.Count)
                continue;
            info.Path = crossroad.TrafficNodes[info.TrafficNodeIndex]
                .GetPathByLocalIndex(info.PathLaneIndex, info.PathIndexInLane, externalLanes: false);
        }
    }

    public static void CheckForNotResolvedPath(this TrafficRoadDebugger debugger)
    {
        foreach (var info in debugger.TrafficSpawnTestInfos)
            if (info.Path.Exists() && info.TrafficNodeIndex == -1)
                (info.TrafficNodeIndex, info.PathLaneIndex, info.PathIndexInLane) = GetPathIndexes(info.Path);
    }

    public static void CheckForCollection(this TrafficRoadDebugger debugger) =>
        debugger.vehicleDataCollection ??= debugger.Host.FindAll<VehicleDataHolder>().FirstOrDefault()?.VehicleDataCollection;
}
