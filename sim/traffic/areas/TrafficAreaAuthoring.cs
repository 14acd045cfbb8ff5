/*
 * Holds the nodes of an area by role, along with its queue limits and the state of its editor.
 * Nodes enter and leave through AddNode and RemoveNode, which also keep the type of the node in
 * step with its membership. TrafficAreaBaker later reads the lists, lane choices and limits to
 * build the area's entity. The Bake method here only checks nodes and logs what it finds, without
 * changing them.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Groups traffic nodes into an area with a queue, for example the parking places, entry and exit of a car park.</summary>
public sealed class TrafficAreaAuthoring : SceneComponent, ICustomObjectBake
{
    /// <summary>Which lanes of a node belong to the area.</summary>
    public enum NodePlaceType
    {
        /// <summary>The lanes on which cars arrive.</summary>
        Default,
        ForceRightLane,
        ForceLeftLane,
    }

    /// <summary>What a click on a node does in an editor.</summary>
    public enum ButtonSelectType
    {
        /// <summary>
        /// ButtonSelectIndex is cast to this type, so the order counts: 0 is Disabled, 1 RemoveNode
        /// and 2 SelectNode.
        /// </summary>
        Disabled,
        RemoveNode,
        SelectNode,
    }

    public sealed class NodeSettingsData
    {
        public NodePlaceType PlaceType;
    }

    public sealed class NodeData
    {
        public List<TrafficNode?> Nodes = [];
    }

    public sealed class NodeSettingsDictionary : AbstractSerializableDictionary<TrafficAreaNodeType, NodeSettingsData>;

    public sealed class NodeColorDictionary : AbstractSerializableDictionary<TrafficAreaNodeType, Color>;

    public sealed class NodeDataDictionary : AbstractSerializableDictionary<TrafficAreaNodeType, NodeData>;

    readonly NodeSettingsDictionary nodeSettingsDictionary = new()
    {
        [TrafficAreaNodeType.Default] = new(),
        [TrafficAreaNodeType.Enter] = new(),
        [TrafficAreaNodeType.Queue] = new(),
        [TrafficAreaNodeType.Exit] = new(),
    };
    readonly NodeColorDictionary nodeColorDictionary = new()
    {
        [TrafficAreaNodeType.Default] = new(1, 0.92156863f, 0.015686275f),
        [TrafficAreaNodeType.Enter] = new(0, 1, 0),
        [TrafficAreaNodeType.Queue] = new(0, 0, 1),
        [TrafficAreaNodeType.Exit] = new(0, 1, 1),
    };
    /// <summary>
    /// Starts empty. A role gets its entry when AddNode first uses it and keeps it even if its list
    /// becomes empty again.
    /// </summary>
    readonly NodeDataDictionary nodeData = [];
    [HideInView] int buttonSelectIndex, newNodeTypeIndex;

    public int MaxQueueCount { get; set; } = 1;
    public int MaxSkipEnterOrderCount { get; set; } = 1;
    public bool HasExitOrder { get; set; } = true;

    /// <summary>Whether a node may have several roles, such as entry and exit.</summary>
    public bool AllowDuplicateNodes { get; set; }

    // These settings are for an editor only. They have no effect in the city.
    public bool DrawConnection { get; set; } = true;
    public bool DrawConnectionLines { get; set; }
    /// <summary>
    /// With -1 all bits are set, so a test for any role succeeds: -1 &amp; 4 gives 4, which is
    /// Queue.
    /// </summary>
    public TrafficAreaNodeType ShowTrafficAreaNodeType { get; set; } = (TrafficAreaNodeType)(-1);
    public bool ShowSceneNodes { get; set; }
    public ButtonSelectType SelectType { get; set; }
    public TrafficAreaNodeType NewNodeType { get; set; } = TrafficAreaNodeType.Default;
    public TrafficNode? SelectedNode { get; set; }

    public int ButtonSelectIndex
    {
        get => buttonSelectIndex;
        set
        {
            if (buttonSelectIndex == value)
                return;
            buttonSelectIndex = value;
            // The index drives SelectType but not the other way round: setting SelectType directly
            // leaves the index as it was.
            SelectType = (ButtonSelectType)value;
        }
    }

    public int NewNodeTypeIndex
    {
        get => newNodeTypeIndex;
        set
        {
            if (newNodeTypeIndex == value)
                return;
            newNodeTypeIndex = value;
            // The roles are flags, so the index is the position of a bit: 0 gives Default (1), 1
            // Enter (2), 2 Queue (4) and 3 Exit (8). Other indexes match no named role.
            NewNodeType = (TrafficAreaNodeType)(1 << value);
        }
    }

    /// <summary>
    /// Returns the stored list itself, so changes to it change the area. It is null for a role that
    /// was never used, and its entries can be null.
    /// </summary>
    public List<TrafficNode?>? TryToGetNodes(TrafficAreaNodeType trafficAreaNodeType) =>
        nodeData.GetValueOrDefault(trafficAreaNodeType)?.Nodes;

    public bool HasNode(TrafficNode trafficNode) => nodeData.Values.Any(data => data.Nodes.Contains(trafficNode));

    public void AddNode(TrafficNode trafficNode, TrafficAreaNodeType trafficAreaNodeType)
    {
        if (!nodeData.TryGetValue(trafficAreaNodeType, out var data))
            nodeData[trafficAreaNodeType] = data = new NodeData();
        // Without duplicates, a node moves from its old role to the new one. This has to come
        // before the type is set below, because RemoveNode turns TrafficArea back into Default.
        if (!AllowDuplicateNodes)
            RemoveNode(trafficNode);
        // Only a node of type Default is changed. One with another special type keeps it, and
        // ValidateNodes then reports it. Nodes in the Default role keep their type too.
        if (trafficAreaNodeType != TrafficAreaNodeType.Default && trafficNode.TrafficNodeType == TrafficNodeType.Default)
            trafficNode.TrafficNodeType = TrafficNodeType.TrafficArea;
        // Matters if duplicates are allowed, since the node may then already be in this list.
        if (!data.Nodes.Contains(trafficNode))
            data.Nodes.Add(trafficNode);
    }

    /// <summary>
    /// Takes the node out of every role, not just one. Only the type TrafficArea is reset, so that
    /// other special types survive.
    /// </summary>
    public void RemoveNode(TrafficNode trafficNode)
    {
        foreach (var data in nodeData.Values)
        {
            if (trafficNode.TrafficNodeType == TrafficNodeType.TrafficArea)
                trafficNode.TrafficNodeType = TrafficNodeType.Default;
            data.Nodes.Remove(trafficNode);
        }
    }

    public void ClearNullNodes()
    {
        // Later nodes move up to fill the gaps, so indexes from earlier log messages no longer
        // apply.
        foreach (var data in nodeData.Values)
            data.Nodes.RemoveAll(node => !node.Exists());
    }

    /// <summary>
    /// Combined flags have no entry of their own: Enter | Queue is 6, which gives white.
    /// </summary>
    public Color GetNodeColor(TrafficAreaNodeType trafficAreaNodeType) =>
        nodeColorDictionary.GetValueOrDefault(trafficAreaNodeType, new Color(1, 1, 1));

    public NodePlaceType GetNodePlace(TrafficAreaNodeType trafficAreaNodeType) =>
        nodeSettingsDictionary.GetValueOrDefault(trafficAreaNodeType)?.PlaceType ?? NodePlaceType.Default;

    public void SetNodePlace(TrafficAreaNodeType trafficAreaNodeType, NodePlaceType place) =>
        nodeSettingsDictionary[trafficAreaNodeType] = new() { PlaceType = place };

    /// <summary>
    /// Nodes in the Default role aren't checked, because AddNode doesn't require the type
    /// TrafficArea for them.
    /// </summary>
    public void Bake()
    {
        foreach (var type in new[] { TrafficAreaNodeType.Enter, TrafficAreaNodeType.Queue, TrafficAreaNodeType.Exit })
            if (TryToGetNodes(type) is { } nodes)
                ValidateNodes(nodes, type);
    }

    /// <summary>Logs nodes that no longer exist, and nodes whose type isn't <see cref="TrafficNodeType.TrafficArea"/>.</summary>
    public void ValidateNodes(IReadOnlyList<TrafficNode?> nodes, TrafficAreaNodeType type)
    {
        for (var i = 0; i < nodes.Count; i++)
        {
            var node = nodes[i];
            // Has to be tested first, as the other branch reads from the node.
            if (!node.Exists())
                Log.Info($"TrafficArea '{Object.Name}' TrafficAreaNodeType {type} TrafficNode at index {i} is null");
            else if (node.TrafficNodeType != TrafficNodeType.TrafficArea)
                Log.Info(
                    $"TrafficArea '{Object.Name}' TrafficNode '{node.Object.Name}' {ObjectUtils.InstanceIdText} {ObjectUtils.GetInstanceID(node)} TrafficAreaNodeType {type} TrafficNodeType <b>{node.TrafficNodeType}</b> should be <b>TrafficArea</b> type");
        }
    }
}
