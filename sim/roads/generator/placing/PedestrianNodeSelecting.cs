/*
 * Keeps the walkway tool's selection and applies clicks and node buttons to it. The selection has
 * two stores, SelectedNode for single mode and SelectedPedestrianNodes for multiple mode, and
 * GetSelected reads the one that selectionMode names. TryToSelectNode finds nodes at the pointer
 * and replaces or toggles them, while HandleSelectedNodeButton unselects or deletes one node.
 * Delete can also close the gap in the walkway, and takes the node out of the creator's lists
 * before its object is disabled or destroyed.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Selects nodes for the walkway tool, and removes them.</summary>
public static class PedestrianNodeSelecting
{
    /// <summary>
    /// In multiple mode this is the live list, so a loop over it must not select or remove nodes.
    /// </summary>
    public static IReadOnlyList<PedestrianNode> GetSelected(this PedestrianNodeCreator creator) =>
        creator.selectionMode == PedestrianNodeCreator.SelectionMode.Multiple ? creator.SelectedPedestrianNodes
        : creator.SelectedNode is { } node ? [node]
        : [];

    /// <summary>In <see cref="PedestrianNodeCreator.SelectionMode.Single"/>, only the last node is selected.</summary>
    public static void Select(this PedestrianNodeCreator creator, IReadOnlyList<PedestrianNode> nodes)
    {
        var isSingle = creator.selectionMode == PedestrianNodeCreator.SelectionMode.Single;
        creator.SelectedNode = isSingle ? nodes.LastOrDefault() : null;
        // Cleared before nodes is added, so nodes must not be SelectedPedestrianNodes itself.
        creator.SelectedPedestrianNodes.Clear();
        if (!isSingle)
            creator.SelectedPedestrianNodes.AddRange(nodes);
    }

    /// <summary>
    /// Also destroys the node that follows the pointer, so that creating a new one leaves no second
    /// one in the scene.
    /// </summary>
    public static void Unselect(this PedestrianNodeCreator creator)
    {
        creator.ClearTempNode();
        creator.SelectedNode = null;
        creator.ClearSelection();
    }

    public static void ClearSelection(this PedestrianNodeCreator creator) => creator.SelectedPedestrianNodes.Clear();

    /// <summary>
    /// Selects the node below the pointer. In <see cref="PedestrianNodeCreator.SelectionMode.Multiple"/>, adds all nodes there to the
    /// selection. Those that are selected already are removed from it if <see cref="PedestrianNodeCreator.unselectSelected"/> is set.
    /// Returns false if none was added.
    /// </summary>
    public static bool TryToSelectNode(this PedestrianNodeCreator creator, Ray cursor)
    {
        // Goes first so that the search below can't find the node that follows the pointer.
        creator.ClearTempNode();
        var hits = PedestrianNodeUtils
            .GetColliders(creator.Host, cursor, out var hitPoint, includeTrafficNode: false, creator.PointerRadius)
            .Select(collider => collider.Get<PedestrianNode>())
            .OfType<PedestrianNode>();
        if (creator.selectionMode == PedestrianNodeCreator.SelectionMode.Single)
        {
            // MinBy gives null if no node was hit, so a click beside the nodes ends the selection.
            creator.SelectedNode = hits.MinBy(node => Vector3.DistanceSquared(node.Transform.Position, hitPoint));
            return creator.SelectedNode is not null;
        }
        // Count visits each hit, which matters because Toggle changes the selection; Any would
        // stop at the first node added. If one of three hits was selected already, the other two
        // are added and the result is true.
        return hits.Count(creator.Toggle) > 0;
    }

    static bool Toggle(this PedestrianNodeCreator creator, PedestrianNode node)
    {
        if (creator.SelectedPedestrianNodes.TryToAdd(node))
            return true;
        if (creator.unselectSelected)
            creator.SelectedPedestrianNodes.Remove(node);
        return false;
    }

    public static bool HasHandle(this PedestrianNodeCreator creator, PedestrianNode node) =>
        creator.showHandlers && creator.showHandleType switch
        {
            PedestrianNodeCreator.ShowHandleType.OnlyCreated => creator.createdPedestrianNodes.Contains(node),
            PedestrianNodeCreator.ShowHandleType.OnlySelected => creator.GetSelected().Contains(node),
            _ => true,
        };

    public static bool ShowPath(this PedestrianNodeCreator creator, PedestrianNode node) => creator.showPath
        && (creator.showPathType == PedestrianNodeCreator.ShowPathType.All || creator.createdPedestrianNodes.Contains(node));

    public static void HandleSelectedNodeButton(this PedestrianNodeCreator creator, PedestrianNode? node)
    {
        if (node is null)
            return;
        if (creator.nodeButtonType == PedestrianNodeCreator.NodeButtonType.Unselect)
            creator.SelectedPedestrianNodes.Remove(node);
        else
            creator.Delete(node);
    }

    /// <summary>A node that belongs to a road piece is only disabled, because the piece would create it again.</summary>
    static void Delete(this PedestrianNodeCreator creator, PedestrianNode node)
    {
        PedestrianNode[] neighbours = [.. node.GetConnectedNodes().Where(node.HasDoubleConnection)];
        // With exactly two neighbours, A - node - B becomes A - B; with one or three there is no
        // single pair to link.
        if (creator.autoRejoinLine && neighbours.Length == 2)
            neighbours[0].AddConnection(neighbours[1]);
        var isOfRoad = node.Object.GetInParents<RoadSegment>() is not null;
        creator.Remove(node);
        if (isOfRoad)
        {
            // The disabled node still exists, so its links have to be removed explicitly.
            node.IterateConnectedNodes(connected => node.RemoveConnection(connected));
            node.Object.SetActive(false);
        }
        else
            node.Object.DestroyNow();
    }
}
