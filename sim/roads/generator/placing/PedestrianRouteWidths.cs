namespace Streethaul.Sim.Roads;

/// <summary>Sets the common width of walkways, and finds nodes with a width of their own.</summary>
public static class PedestrianRouteWidths
{
    public static bool HasCustomPathWidth(this PedestrianNodeCreator creator, PedestrianNode node) =>
        node.MaxPathWidth != creator.TemplatePathWidth;

    /// <summary>Changes the common width, and all nodes that have it.</summary>
    public static void SaveGlobalRoutesWidth(this PedestrianNodeCreator creator)
    {
        foreach (var node in creator.allPedestrianNodes.Where(node => !creator.HasCustomPathWidth(node)))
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
        foreach (var node in creator.customPathPedestrianNodes.ToArray())
            creator.ResetCustomPathNode(node);
    }
}
