namespace Streethaul.Sim.Roads;

/// <summary>Creates lines of parking places along a custom segment, and edits and removes them.</summary>
public static class ParkingLines
{
    /// <summary>Uses up the temporary entry and exit paths. Returns null if there is nothing to build.</summary>
    public static ParkingLineData? CreateParkingLine(this RoadSegmentCreator creator)
    {
        var parking = creator.Parking;
        if (creator.GetCurrentParkingLineSettings() is not { ParkingLineSettings.PlaceCount: > 0 } preset
            || !parking.HasParkingConnectionData)
            return null;
        parking.enterPathOffsets.Fit(preset.ParkingLineSettings.PlaceCount);
        parking.exitPathOffsets.Fit(preset.ParkingLineSettings.PlaceCount);
        var line = new ParkingLineData
        {
            ParkingLineSettings = preset.GetSettingsClone(),
            ConnectionSourceType = parking.parkingConnectionSourceType,
            SourcePath = parking.parkingSourcePath,
            SourceTrafficNode = parking.sourceTrafficNode,
            TargetTrafficNode = parking.targetTrafficNode,
            SavedEnterPath = creator.GetParkingPathData(creator.GetTempPath(ParkingTemplates.Enter)),
            SavedExitPath = creator.GetParkingPathData(creator.GetTempPath(ParkingTemplates.Exit)),
            EnterPathOffsets = parking.enterPathOffsets.Clone(),
            ExitPathOffsets = parking.exitPathOffsets.Clone(),
        };
        for (var i = 0; i < line.ParkingLineSettings.PlaceCount; i++)
            creator.CreateParkingPlace(line, i);
        parking.lineDatas.Add(line);
        creator.DestroyTempPath(-1);
        parking.enterPathOffsets.Clear();
        parking.exitPathOffsets.Clear();
        ListPlaces(creator);
        return line;
    }

    static void ListPlaces(RoadSegmentCreator creator) => creator.trafficLightCrossroad?.Initialize(
        [.. creator.createdTrafficNodes, .. creator.Parking.lineDatas.SelectMany(line => line.LineData)]);

    /// <summary>Turns a finished line back into its preset and its temporary entry and exit paths.</summary>
    public static void EditParkingLine(this RoadSegmentCreator creator, int index)
    {
        var parking = creator.Parking;
        if (index < 0 || index >= parking.lineDatas.Count)
            return;
        var line = parking.lineDatas[index];
        parking.parkingConfigType = ParkingConfigType.Temp;
        parking.tempParkingLineSettings.InstallSettings(line.ParkingLineSettings);
        parking.parkingConnectionSourceType = line.ConnectionSourceType;
        parking.parkingSourcePath = line.SourcePath;
        parking.sourceTrafficNode = line.SourceTrafficNode;
        parking.targetTrafficNode = line.TargetTrafficNode;
        creator.ClearParkingLine(index);
        creator.RestoreSavedPath(line.SavedEnterPath, exitPath: false);
        creator.RestoreSavedPath(line.SavedExitPath, exitPath: true);
        parking.enterPathOffsets = line.EnterPathOffsets.Clone();
        parking.exitPathOffsets = line.ExitPathOffsets.Clone();
    }

    /// <summary>Destroys the places of a line, or those of all lines for -1.</summary>
    public static void ClearParkingLine(this RoadSegmentCreator creator, int index)
    {
        var lines = creator.Parking.lineDatas;
        if (index == -1)
        {
            while (lines.Count > 0)
                creator.ClearParkingLine(lines.Count - 1);
            return;
        }
        foreach (var node in lines[index].LineData.ToArray())
            if (node.Exists())
                creator.RemoveTrafficNode(node);
        lines.RemoveAt(index);
    }

    /// <summary>Finds the piece's paths that lead to a node, and the nodes at which they start. Both are null if there are none.</summary>
    public static void TryToGetRelatedNodes(
        this RoadSegmentCreator creator,
        TrafficNode trafficNode,
        out List<TrafficNode>? nodes,
        out List<Path>? paths)
    {
        Path[] found = [.. creator.createdTrafficNodes.SelectMany(node => node.Lanes).SelectMany(lane => lane.paths)
            .Where(path => path.ConnectedTrafficNode == trafficNode)];
        paths = found.Length > 0 ? [.. found] : null;
        nodes = found.Length > 0 ? [.. found.Select(path => path.SourceTrafficNode!).Distinct()] : null;
    }

    /// <summary>Adds a copy of the piece's own preset to those that all pieces share.</summary>
    public static void SaveParkingConfig(this RoadSegmentCreator creator)
    {
        if (creator.Parking.configName.Length == 0)
            return;
        var preset = new ParkingLineSettingsContainer { Name = creator.Parking.configName };
        preset.InstallSettings(creator.Parking.tempParkingLineSettings.ParkingLineSettings);
        creator.roadSegmentCreatorConfig.AddParkingConfig(preset);
    }

    /// <summary>Call this after the path to which exit paths lead has moved. Moves the ends of the exit paths back onto it.</summary>
    public static void ReattachExitParkingPaths(this RoadSegmentCreator creator)
    {
        foreach (var node in creator.Parking.lineDatas.SelectMany(line => line.LineData))
        {
            if (node.GetAnyPath(external: false) is not { PathConnectionType: PathConnectionType.PathPoint, ConnectedPath: { } road } path)
                continue;
            path.Nodes[^1].Position = PathHelper.GetAttachPoint(road, path.EndPosition);
            path.CreatePath();
        }
    }
}
