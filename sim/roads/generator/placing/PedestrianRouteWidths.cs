namespace Streethaul.Sim.Roads;

/// <summary>Walkways have a common width, and some nodes have their own.</summary>
public static class PedestrianRouteWidths
{
    public static bool HasCustomPathWidth(this PedestrianNodeCreator creator, PedestrianNode node) =>
        node.MaxPathWidth != creator.TemplatePathWidth;

    /// <summary>Nodes that had the common width go with it.</summary>
    public static void SaveGlobalRoutesWidth(this PedestrianNodeCreator creator)
    {
        foreach (PedestrianNode node in creator.allPedestrianNodes.Where(node => !creator.HasCustomPathWidth(node)))
            node.MaxPathWidth = creator.maxPathWidth;
        creator.TemplatePathWidth = creator.maxPathWidth;
    }

    public static void UpdateCustomPedestrianNodesData(this PedestrianNodeCreator creator)
    {
        creator.customPathPedestrianNodes.Clear();
        creator.customPathPedestrianNodes.AddRange(creator.allPedestrianNodes.Where(creator.HasCustomPathWidth));
    }

    /// <summary>Gives the node the common width again.</summary>
    public static void ResetCustomPathNode(this PedestrianNodeCreator creator, PedestrianNode node)
    {
        creator.customPathPedestrianNodes.Remove(node);
        node.MaxPathWidth = creator.TemplatePathWidth;
    }

    public static void ResetAllCustomPath(this PedestrianNodeCreator creator)
    {
        creator.UpdateCustomPedestrianNodesData();
        foreach (PedestrianNode node in creator.customPathPedestrianNodes.ToArray())
            creator.ResetCustomPathNode(node);
    }
}
