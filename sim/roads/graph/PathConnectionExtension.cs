namespace Streethaul.Sim.Roads;

public static class PathConnectionExtension
{
    /// <summary>
    /// Finds a path among those that start at a node, and the node to which it leads. Changes neither value if the path isn't found.
    /// </summary>
    public static void GetIndexes(
        this DynamicBuffer<PathConnectionElement> pathConnections,
        int globalPathIndex,
        ref int selectedPathIndex,
        ref Entity targetNode)
    {
        for (var i = 0; i < pathConnections.Length; i++)
            if (pathConnections[i].GlobalPathIndex == globalPathIndex)
            {
                selectedPathIndex = i;
                targetNode = pathConnections[i].ConnectedNodeEntity;
                return;
            }
    }
}
