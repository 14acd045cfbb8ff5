namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A lane at a joint: the traffic node from which paths leave, and the paths that end there.</summary>
sealed class RoadLane
{
    public Entity Node;
    public readonly List<int> Arriving = [];
}

/// <summary>One side of the road at a joint, where people wait to cross or just pass.</summary>
sealed class RoadSide
{
    public Entity Node;

    /// <summary>What each of the two pieces calls this place.</summary>
    public readonly PedestrianNodeData?[] Names = new PedestrianNodeData?[2];
}

/// <summary>
/// The end of a road piece, or the place where two pieces meet. Two that meet share lanes and crossing: what leads out of one leads into the
/// other. So it makes no difference which of them came first, and whoever goes leaves the other one whole.
/// </summary>
sealed class RoadJoint(int index)
{
    public readonly int Index = index;

    /// <summary>The node of each piece. They look at each other.</summary>
    readonly TrafficNodeData?[] nodes = new TrafficNodeData?[2];

    /// <summary>The lanes that lead into each piece.</summary>
    readonly List<RoadLane>[] lanes = [[], []];
    readonly RoadSide[] sides = [new(), new()];

    public bool IsEmpty => nodes[0] is null && nodes[1] is null;

    public void Add(TrafficNodeData node)
    {
        node.CrosswalkIndex = Index;
        node.InverseCrosswalk = nodes[0] is not null;
        nodes[PieceOf(node)] = node;
    }

    public void Remove(TrafficNodeData node)
    {
        nodes[PieceOf(node)] = null;
        node.CrosswalkIndex = -1;
        node.InverseCrosswalk = false;
    }

    /// <summary>The node whose piece the lanes lead into, the one whose piece they come from, and the lanes; for both directions.</summary>
    public (TrafficNodeData? Into, TrafficNodeData? OutOf, List<RoadLane> Lanes) Direction(int piece) => (nodes[piece], nodes[1 - piece], lanes[piece]);

    public RoadLane? Lane(TrafficNodeData node, int lane, bool external)
    {
        var direction = lanes[external ? 1 - PieceOf(node) : PieceOf(node)];
        return (uint)lane < (uint)direction.Count ? direction[lane] : null;
    }

    /// <summary>The side of the road on the right, as the node counts, or on the left.</summary>
    public RoadSide Side(TrafficNodeData node, bool isRight) => sides[isRight ? PieceOf(node) : 1 - PieceOf(node)];

    public static int PieceOf(TrafficNodeData node) => node.InverseCrosswalk ? 1 : 0;
}

/// <summary>All joints by the crosswalk index of their nodes. Indexes are used again.</summary>
sealed class RoadJoints
{
    readonly List<RoadJoint> joints = [];
    readonly Stack<RoadJoint> unused = new();

    /// <summary>With those that wait for their next use.</summary>
    public int SlotCount => joints.Count;
    public int Count => joints.Count - unused.Count;

    public RoadJoint this[TrafficNodeData node] => joints[node.CrosswalkIndex];

    /// <summary>Gives the node the joint of the node that it meets, or one of its own.</summary>
    public RoadJoint Join(TrafficNodeData node)
    {
        RoadJoint joint = node.ConnectedExternalNode is { CrosswalkIndex: not -1 } partner ? this[partner] : Take();
        joint.Add(node);
        return joint;
    }

    public void Release(RoadJoint joint) => unused.Push(joint);

    RoadJoint Take()
    {
        if (unused.TryPop(out var joint)) return joint;
        joint = new RoadJoint(joints.Count);
        joints.Add(joint);
        return joint;
    }
}
