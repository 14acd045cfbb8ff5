using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Walkway nodes that are being dragged.</summary>
sealed class WalkwayDrag
{
    readonly PedestrianNodeCreator walkways;
    readonly WalkwayChanges changes;
    readonly PedestrianNode held;
    readonly Vector3 fromPointer;

    WalkwayDrag(PedestrianNode held, PointerPlace start, EditedNetwork network)
    {
        this.held = held;
        walkways = network.Walkways;
        changes = new(network);
        fromPointer = held.Transform.Position - start.At(held.Transform.Position.Y);
    }

    /// <summary>Returns null if there is no node at the pointer that can be dragged.</summary>
    public static WalkwayDrag? Begin(PointerPlace at, RoadEditor editor)
    {
        var network = editor.Network;
        var walkways = network.Walkways;
        var node = network.Root.GetInChildren<PedestrianNode>()
            .Where(node => IsMovable(node) && walkways.HasHandle(node) && at.IsNear(node.Transform.Position, EditorMarks.PointSize))
            .MinBy(node => at.DistanceTo(node.Transform.Position));
        if (node is null)
            return null;
        if (!editor.Selection.Contains(node))
            editor.Selection.Choose(node, at.Adds);
        walkways.selectionMode = PedestrianNodeCreator.SelectionMode.Multiple;
        walkways.Select([.. editor.Selection.Of<PedestrianNode>().Where(IsMovable)]);
        return new(node, at, network);
    }

    /// <summary>Nodes at the ends of crosswalks and beside parking places can't be dragged, because they move with their road.</summary>
    static bool IsMovable(PedestrianNode node) => WalkwayNames.RoadOf(node) is null;

    public void To(PointerPlace at)
    {
        var offset = at.At(held.Transform.Position.Y) + fromPointer - held.Transform.Position;
        if (walkways.multipleHandleType == PedestrianNodeCreator.MultipleHandleType.Single)
            walkways.MoveMultipleSelectedNodesPosition(offset);
        else
            walkways.SetNodeNewPosition(held, held.Transform.Position, offset);
    }

    public void End() => changes.StoreChange();
}
