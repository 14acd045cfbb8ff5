/*
 * Reads and changes the per-slot switches that decide whether a node gets a crosswalk and
 * pedestrian nodes. The switches are two lists in the piece's crosswalk settings, and Get and Set
 * pass the list to a size check before they touch it. The setters change only these lists;
 * LayCrosswalk reads them when the crosswalks are next laid.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Which nodes of a piece have a crosswalk, and which have pedestrian nodes. The indexes are slots; -1 stands for all nodes.
/// </summary>
public static class CrosswalkSwitches
{
    /// <summary>The first value applies to all nodes, unless each node has its own.</summary>
    public static bool HasCrossWalkConnection(this RoadSegmentCreator creator, int index)
    {
        var settings = creator.Crosswalks;
        // Without customCrossWalk, slot 0 answers for every index. With it, the index must not be
        // negative, since Get uses it directly; GetCrosswalkEnabledState returns before that.
        return Get(settings.customCrossWalksData, settings.customCrossWalk ? index : 0);
    }

    /// <summary>If <paramref name="relativePedestrianNodes"/> is true, a crosswalk without pedestrian nodes counts as disabled.</summary>
    public static bool GetCrosswalkEnabledState(this RoadSegmentCreator creator, int index, bool relativePedestrianNodes)
    {
        if (index < 0)
            return true;
        return creator.HasCrossWalkConnection(index) && (!relativePedestrianNodes || creator.GetPedestrianNodeEnabledState(index));
    }

    public static bool GetPedestrianNodeEnabledState(this RoadSegmentCreator creator, int crossWalkIndex)
    {
        var settings = creator.Crosswalks;
        // Unlike the crosswalk switches, the pedestrian list isn't read at all while
        // customCrossWalk is off: addPedestrianNodes alone decides.
        return settings.addPedestrianNodes && (!settings.customCrossWalk || creator.GetCustomPedestrianNodeEnabledState(crossWalkIndex));
    }

    public static bool GetCustomPedestrianNodeEnabledState(this RoadSegmentCreator creator, int index) =>
        index < 0 || Get(creator.Crosswalks.customPedestrianNodesData, index);

    public static void SetCrosswalkEnabledState(this RoadSegmentCreator creator, int index, bool isEnabled) =>
        Set(creator, creator.Crosswalks.customCrossWalksData, index, isEnabled);

    public static void SetCrosswalkEnabledState(this RoadSegmentCreator creator, TrafficNode trafficNode, bool isEnabled)
    {
        // A node of another piece is ignored, as its index would refer to a slot that isn't its
        // own.
        if (creator.createdTrafficNodes.Contains(trafficNode))
            creator.SetCrosswalkEnabledState(trafficNode.TempCreatorLocalIndex, isEnabled);
    }

    public static void SetAllCrosswalkEnabled(this RoadSegmentCreator creator, bool isEnabled) =>
        creator.SetCrosswalkEnabledState(-1, isEnabled);

    public static void SetPedestrianEnabledState(this RoadSegmentCreator creator, int index, bool isEnabled) =>
        Set(creator, creator.Crosswalks.customPedestrianNodesData, index, isEnabled);

    public static void SetAllPedestrianEnabledState(this RoadSegmentCreator creator, bool isEnabled) =>
        creator.SetPedestrianEnabledState(-1, isEnabled);

    /// <summary>Changes how many slots lie between the switches that are kept. All others are switched on.</summary>
    internal static void SpreadSwitches(this RoadSegmentCreator creator, int step, int newStep)
    {
        // Without this exit, equal steps above 1 would switch on the slots in between: with a step
        // of 2, false, false would become false, true.
        if (step == newStep)
            return;
        var settings = creator.Crosswalks;
        foreach (var switches in (List<bool>[])[settings.customPedestrianNodesData, settings.customCrossWalksData])
        {
            // The kept values are copied to an array before the list is cleared, as a lazy query
            // would then find nothing. Going from step 1 to 2, false, true becomes false, true,
            // true, true. Both steps must be at least 1.
            bool[] kept = [.. switches.Where((_, slot) => slot % step == 0)];
            switches.Clear();
            switches.AddRange(kept.SelectMany(isEnabled => Enumerable.Repeat(true, newStep - 1).Prepend(isEnabled)));
        }
    }

    static bool Get(List<bool> switches, int index)
    {
        SegmentSlots.CheckForSizeCollection(switches, index);
        return switches[index];
    }

    static void Set(RoadSegmentCreator creator, List<bool> switches, int index, bool isEnabled)
    {
        // The size check runs first, so a negative index switches every slot of the list as the
        // check leaves it.
        SegmentSlots.CheckForSizeCollection(switches, index);
        if (index >= 0)
            switches[index] = isEnabled;
        else
            for (var i = 0; i < switches.Count; i++)
                switches[i] = isEnabled;
    }
}
