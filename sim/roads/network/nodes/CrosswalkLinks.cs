/*
 * Manages two kinds of links between pedestrian nodes, with overloads that share their names. With
 * one crosswalk, Connect and Disconnect open or close the way across the road between its own
 * ends; with two, they link the ends of one to those of the other. The overloads for two go
 * through GetPairs, so they agree on which ends belong together. The methods at the end take
 * traffic nodes and forward to their crosswalks. CanConnectCrosswalkTo is a separate test that the
 * connecting methods do not make themselves, so it is up to the caller to ask it first.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Opens and closes a crosswalk, and links it with the crosswalk of a neighbouring node.</summary>
public static class CrosswalkLinks
{
    /// <summary>Lets pedestrians cross, or stops them. The two ends remain.</summary>
    public static void SwitchConnectionState(this TrafficNodeCrosswalk crosswalk, bool hasConnection)
    {
        // A crossing needs both ends, so with one missing nothing is linked or unlinked and only
        // the error is logged.
        if (!crosswalk.pedestrianNode1.Exists() || !crosswalk.pedestrianNode2.Exists())
        {
            Log.Error("Assign pedestrian nodes");
            return;
        }
        if (hasConnection)
            crosswalk.pedestrianNode1.AddConnection(crosswalk.pedestrianNode2);
        else
            crosswalk.pedestrianNode1.RemoveConnection(crosswalk.pedestrianNode2);
    }

    public static void Connect(this TrafficNodeCrosswalk crosswalk) => crosswalk.SwitchConnectionState(true);
    public static void Disconnect(this TrafficNodeCrosswalk crosswalk) => crosswalk.SwitchConnectionState(false);

    /// <summary>
    /// Each end is switched by itself, so a lone end still follows. Links between the ends are not
    /// touched here.
    /// </summary>
    public static void SwitchEnabledState(this TrafficNodeCrosswalk crosswalk, bool isEnabled)
    {
        if (crosswalk.pedestrianNode1.Exists())
            crosswalk.pedestrianNode1.Object.SetActive(isEnabled);
        if (crosswalk.pedestrianNode2.Exists())
            crosswalk.pedestrianNode2.Object.SetActive(isEnabled);
    }

    public static void Enable(this TrafficNodeCrosswalk crosswalk) => crosswalk.SwitchEnabledState(true);
    public static void Disable(this TrafficNodeCrosswalk crosswalk) => crosswalk.SwitchEnabledState(false);

    // ---- two crosswalks: their nodes face each other, so the first end of one lies beside the second end of the other ----

    public static void Connect(this TrafficNodeCrosswalk crosswalk, TrafficNodeCrosswalk other)
    {
        foreach (var (end, otherEnd) in GetPairs(crosswalk, other))
            end.AddConnection(otherEnd);
    }

    public static void Disconnect(this TrafficNodeCrosswalk crosswalk, TrafficNodeCrosswalk other)
    {
        foreach (var (end, otherEnd) in GetPairs(crosswalk, other))
            end.RemoveConnection(otherEnd);
    }

    public static bool IsConnected(this TrafficNodeCrosswalk crosswalk, TrafficNodeCrosswalk other)
    {
        var pairs = GetPairs(crosswalk, other);
        // TrueForAll is true for an empty list, so without the count two crosswalks with no usable
        // ends would pass as connected. One linked pair out of two is not enough either.
        return pairs.Count == 2 && pairs.TrueForAll(pair => pair.End.ConnectedTo(pair.OtherEnd));
    }

    /// <summary>
    /// Joins end 0 of one crosswalk with end 1 of the other, and the reverse. A pair with a missing
    /// end is left out, so the list holds 0 to 2 pairs.
    /// </summary>
    static List<(PedestrianNode End, PedestrianNode OtherEnd)> GetPairs(TrafficNodeCrosswalk crosswalk, TrafficNodeCrosswalk other)
    {
        List<(PedestrianNode, PedestrianNode)> pairs = [];
        Add(crosswalk.pedestrianNode1, other.pedestrianNode2);
        Add(crosswalk.pedestrianNode2, other.pedestrianNode1);
        return pairs;

        void Add(PedestrianNode? end, PedestrianNode? otherEnd)
        {
            if (end.Exists() && otherEnd.Exists())
                pairs.Add((end, otherEnd));
        }
    }

    // ---- by their traffic nodes ----

    public static bool CanConnectCrosswalk(TrafficNode? node) =>
        node.Exists() && node.HasCrosswalk && node.TrafficNodeCrosswalk.Exists() && node.TrafficNodeCrosswalk.Enabled;

    public static bool CanConnectCrosswalkTo(this TrafficNode node, TrafficNode connectedNode) =>
        CanConnectCrosswalk(node) && CanConnectCrosswalk(connectedNode);

    public static bool ConnectedToCrosswalk(this TrafficNode node, TrafficNode connectedNode) =>
        node.TrafficNodeCrosswalk is { } crosswalk && connectedNode.TrafficNodeCrosswalk is { } other && crosswalk.IsConnected(other);

    public static void ConnectCrosswalk(this TrafficNode node, TrafficNode connectedNode)
    {
        if (node.TrafficNodeCrosswalk is { } crosswalk && connectedNode.TrafficNodeCrosswalk is { } other)
            crosswalk.Connect(other);
    }

    public static void DisconnectCrosswalk(this TrafficNode node, TrafficNode connectedNode)
    {
        if (node.TrafficNodeCrosswalk is { } crosswalk && connectedNode.TrafficNodeCrosswalk is { } other)
            crosswalk.Disconnect(other);
    }
}
