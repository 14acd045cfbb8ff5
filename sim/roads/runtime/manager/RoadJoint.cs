namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// An end of a road piece, where another piece may go on. Its own lanes lead into the piece, its external ones out of it.
/// </summary>
interface IRoadEnd
{
    /// <summary>Given by the joints; -1 for none.</summary>
    int CrosswalkIndex { get; set; }

    /// <summary>The end is the second one at its joint, and looks the other way.</summary>
    bool InverseCrosswalk { get; set; }
    bool IsOneWay { get; }
    int GetLaneCount(bool external);
}

/// <summary>A lane at a joint: the traffic node from which paths leave, and the paths that end there.</summary>
sealed class RoadLane
{
    public Entity Node;
    public readonly List<int> Arriving = [];

    /// <summary>Two pieces meet, but only one of them has the lane: it leads nowhere, or nobody comes to it.</summary>
    public bool IsBlind;
}

/// <summary>
/// The end of a road piece, or the place where two pieces meet. Two that meet share lanes and crossing: what leads out of one leads
/// into the other. So it makes no difference which of them came first, and whoever goes leaves the other one whole.
/// </summary>
sealed class RoadJoint<TEnd>(int index) where TEnd : class, IRoadEnd
{
    /// <summary>They look at each other.</summary>
    readonly TEnd?[] ends = new TEnd?[2];
    readonly List<RoadLane>[] own = [[], []], external = [[], []];

    public bool IsFull => ends[0] is not null && ends[1] is not null;

    public void Add(TEnd end)
    {
        end.CrosswalkIndex = index;
        end.InverseCrosswalk = ends[0] is not null;
        ends[PieceOf(end)] = end;
    }

    public void Remove(TEnd end)
    {
        ends[PieceOf(end)] = null;
        end.CrosswalkIndex = -1;
        end.InverseCrosswalk = false;
    }

    public TEnd? PartnerOf(TEnd end) => ends[1 - PieceOf(end)];

    public List<RoadLane> LanesOf(TEnd end, bool isExternal) => (isExternal ? external : own)[PieceOf(end)];

    public RoadLane? Lane(TEnd end, int lane, bool isExternal)
    {
        var lanes = LanesOf(end, isExternal);
        return (uint)lane < (uint)lanes.Count ? lanes[lane] : null;
    }

    /// <summary>It leads from one piece into the other.</summary>
    public bool IsShared(RoadLane lane) =>
        own[0].Contains(lane) && external[1].Contains(lane) || own[1].Contains(lane) && external[0].Contains(lane);

    /// <summary>0 for the first piece at a joint, 1 for the second.</summary>
    public static int PieceOf(TEnd end) => end.InverseCrosswalk ? 1 : 0;
}

/// <summary>All joints by the crosswalk index of their ends. Indexes are used again.</summary>
sealed class RoadJoints<TEnd> where TEnd : class, IRoadEnd
{
    readonly List<RoadJoint<TEnd>> joints = [];
    readonly Stack<RoadJoint<TEnd>> unused = new();

    /// <summary>With those that wait for their next use.</summary>
    public int SlotCount => joints.Count;
    public int Count => joints.Count - unused.Count;

    public RoadJoint<TEnd> this[TEnd end] => joints[end.CrosswalkIndex];

    /// <summary>Gives the end the joint of the one that it meets, or one of its own.</summary>
    public RoadJoint<TEnd> Join(TEnd end, TEnd? partner)
    {
        RoadJoint<TEnd> joint = partner is { CrosswalkIndex: not -1 } ? this[partner] : Take();
        joint.Add(end);
        return joint;
    }

    public void Release(RoadJoint<TEnd> joint) => unused.Push(joint);

    RoadJoint<TEnd> Take()
    {
        if (unused.TryPop(out var joint))
            return joint;
        joint = new RoadJoint<TEnd>(joints.Count);
        joints.Add(joint);
        return joint;
    }
}
