/*
 * Thins out the nodes of road paths within angle and distance limits, and reports how many were
 * removed. The short StripNodes takes its limits from the road's config and leaves all but custom
 * straight roads alone. ApplyAdditionalSettings calls it, or the spawn point generation, if the
 * config selects that.
 */
namespace Streethaul.Sim.Roads;

public static class RoadStripping
{
    public static int StripNodes(this RoadSegmentCreator creator, int iterations = 1)
    {
        var config = creator.roadSegmentCreatorConfig;
        var removed = creator.StripNodes(config.MinStripAngle, config.MinStripDistance, allowCustomSegment: false, iterations);
        Log.Info($"Removed {removed} waypoints.");
        return removed;
    }

    /// <summary>Changes a new straight road as the config says.</summary>
    public static void ApplyAdditionalSettings(this RoadSegmentCreator creator)
    {
        var config = creator.roadSegmentCreatorConfig;
        if (config.AdditionalSettings == AdditionalStraightRoadSettings.StripNodes)
            creator.StripNodes();
        if (config.AdditionalSettings == AdditionalStraightRoadSettings.GenerateSpawnNodes)
            creator.GeneratePathInnerSpawnNodes();
    }

    public static int StripNodes(
        this RoadSegmentCreator creator,
        float maxStripAngle,
        float minStripDistance,
        bool allowCustomSegment,
        int iterations)
    {
        var removed = 0;
        // Strip comes last in the condition because it changes the path. The offset paths are
        // created again only if it removed something.
        if (creator.IsCustomStraight && creator.GetTempPath(0) is { } middle && Strip(middle))
            creator.CreateOffsetPaths();
        if (allowCustomSegment && creator.IsCustom(includeStraight: false))
            creator.IterateAllTrafficNodesPath(path => Strip(path));
        return removed;

        bool Strip(Path path)
        {
            var count = RoadUtils.StripPath(path, maxStripAngle, minStripDistance, iterations);
            removed += count;
            // Waypoints are made anew only after a removal, so an unchanged path keeps the ones it
            // has.
            if (count > 0)
                path.CreatePath(createNewWaypoints: true);
            return count > 0;
        }
    }
}
