namespace Streethaul.Sim.Roads;

/// <summary>Stores additional data about single links between pedestrian nodes.</summary>
public static class PedestrianConnectionData
{
    public static PedestrianNode.CustomConnectionData? TryToGetConnectionData(this PedestrianNode node, PedestrianNode? connected) =>
        connected is null ? null : node.connectionDataContainer?.GetValueOrDefault(connected.UniqueID);

    /// <summary>
    /// Returns null if the link already has data, or if there is no connected node. The data is stored by the connected node's id, so this
    /// node gets one if it isn't baked yet.
    /// </summary>
    public static PedestrianNode.CustomConnectionData? AddConnectionData(this PedestrianNode node, PedestrianNode? connected)
    {
        if (connected is null)
            return null;
        connected.GenerateId();
        node.connectionDataContainer ??= [];
        var data = new PedestrianNode.CustomConnectionData();
        return node.connectionDataContainer.TryAdd(connected.UniqueID, data) ? data : null;
    }

    public static bool TryToRemoveConnectionData(this PedestrianNode node, PedestrianNode? connected) =>
        connected is not null && (node.connectionDataContainer?.Remove(connected.UniqueID) ?? false);

    public static void ClearCustomConnectionData(this PedestrianNode node) => node.connectionDataContainer = null;

    // ---- by the index in one of the lists ----

    public static PedestrianNode? TryToGetConnectedNode(this PedestrianNode node, int index, bool defaultConnection) =>
        (defaultConnection ? node.defaultConnectedPedestrianNodes : node.autoConnectedPedestrianNodes).ElementAtOrDefault(index);

    public static PedestrianNode.CustomConnectionData? TryToGetConnectionData(
        this PedestrianNode node,
        int index,
        bool defaultConnection) =>
        node.TryToGetConnectionData(node.TryToGetConnectedNode(index, defaultConnection));

    public static PedestrianNode.CustomConnectionData? AddConnectionData(this PedestrianNode node, int index, bool defaultConnection) =>
        node.AddConnectionData(node.TryToGetConnectedNode(index, defaultConnection));

    public static bool TryToRemoveConnectionData(this PedestrianNode node, int index, bool defaultConnection) =>
        node.TryToRemoveConnectionData(node.TryToGetConnectedNode(index, defaultConnection));

    // ---- nodes along a link ----

    public static void BakeConnections(this PedestrianNode node, float subNodeDistance) =>
        node.IterateConnectedNodes(connected => node.CalcSubNodes(subNodeDistance, connected));

    /// <summary>
    /// Decides how many nodes baking places along a link: one about every `subNodeDistance` metres, but none over a road. With a distance
    /// of 0, there are none. Returns false if the link keeps no such number.
    /// </summary>
    public static bool CalcSubNodes(this PedestrianNode node, float subNodeDistance, PedestrianNode connectedNode)
    {
        if (node.GetCrosswalk() is { } crosswalk && crosswalk == connectedNode.GetCrosswalk())
            return false;
        var data = node.TryToGetConnectionData(connectedNode);
        var count = subNodeDistance > 0
            ? (int)(Vector3.Distance(node.Transform.Position, connectedNode.Transform.Position) / subNodeDistance)
            : 0;
        if (data is null && count < 1)
            return false;
        data ??= node.AddConnectionData(connectedNode)!;
        data.SubNodeCount = count;
        return true;
    }

    public static Vector3 GetSubNodePosition(this PedestrianNode node, Vector3 connectedPosition, int index, int count) =>
        Vector3.Lerp(node.Transform.Position, connectedPosition, Math.Clamp((index + 1f) / (count + 1f), 0, 1));
}
