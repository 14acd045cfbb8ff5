namespace Streethaul.Sim.Roads;

/// <summary>
/// Paths that only the creator of a piece uses: the middle line of a custom straight road, and the templates for paths to parking places.
/// </summary>
public static class TemporaryPaths
{
    /// <summary>Adds the path to the end of the list, or replaces the path at the index if there is one.</summary>
    public static Path AddTempPath(
        this RoadSegmentCreator creator,
        PathDirectionType pathDirectionType,
        TrafficNode sourceNode,
        TrafficNode? targetNode,
        int index = -1,
        bool addNulls = false)
    {
        var paths = creator.tempCustomPaths;
        var path = creator.CreatePath(pathDirectionType, sourceNode, targetNode);
        if (addNulls)
            while (paths.Count <= index)
                paths.Add(null);
        if (index < 0 || index >= paths.Count)
        {
            paths.Add(path);
            return path;
        }
        creator.DestroyTempPath(index);
        paths[index] = path;
        return path;
    }

    public static Path? GetTempPath(this RoadSegmentCreator creator, int index) =>
        index >= 0 && index < creator.tempCustomPaths.Count && creator.tempCustomPaths[index].Exists()
            ? creator.tempCustomPaths[index]
            : null;

    public static bool HasTempPath(this RoadSegmentCreator creator, int index) => creator.GetTempPath(index) is not null;

    /// <summary>Shows or hides a path in the scene, or all of them for -1.</summary>
    public static void SwitchTempEnabledState(this RoadSegmentCreator creator, bool isActive, int index = -1)
    {
        for (var i = 0; i < creator.tempCustomPaths.Count; i++)
            if (index == -1 || index == i)
                creator.GetTempPath(i)?.Object.SetActive(isActive);
    }

    /// <summary>Destroys one path, or all of them for -1.</summary>
    public static void DestroyTempPath(this RoadSegmentCreator creator, int index)
    {
        if (index >= 0)
        {
            creator.GetTempPath(index)?.Object.DestroyNow();
            return;
        }
        foreach (var path in creator.tempCustomPaths)
            if (path.Exists())
                path.Object.DestroyNow();
        creator.tempCustomPaths.Clear();
    }
}
