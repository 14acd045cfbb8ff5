namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// An end of a road piece, at which another piece may continue. Its own lanes lead into the piece, its external ones out of it.
/// </summary>
interface IRoadEnd
{
    /// <summary>Index of the end's joint; -1 for none.</summary>
    int CrosswalkIndex { get; set; }

    /// <summary>The end is the second one at its joint, and looks in the opposite direction.</summary>
    bool InverseCrosswalk { get; set; }
    bool IsOneWay { get; }
    int GetLaneCount(bool external);
}

/// <summary>A lane at a joint: the traffic node at which paths start, and the paths that end there.</summary>
sealed class RoadLane
{
    public Entity Node;
    public readonly List<int> Arriving = [];

    /// <summary>
    /// Whether only one of the two pieces that meet here has the lane. The lane then leads nowhere, or no path leads to it.
    /// </summary>
    public bool IsUnmatched;
}

/// <summary>
/// The end of a road piece, or the place where two pieces meet. Two pieces that meet share lanes and a crosswalk: a lane that leads out of
/// one leads into the other. So it doesn't matter which piece is added first, and each stays complete when the other one is removed.
/// </summary>
sealed class RoadJoint<TEnd>(int index) where TEnd : class, IRoadEnd
{
    /// <summary>The first end and the second one, which looks in the opposite direction. Null for an end that is missing.</summary>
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

    /// <summary>The lane leads from one piece into the other.</summary>
    public bool IsShared(RoadLane lane) =>
        own[0].Contains(lane) && external[1].Contains(lane) || own[1].Contains(lane) && external[0].Contains(lane);

    /// <summary>0 for the first piece at a joint, 1 for the second.</summary>
    public static int PieceOf(TEnd end) => end.InverseCrosswalk ? 1 : 0;
}

/// <summary>All joints by the crosswalk index of their ends. The index of a released joint is used again.</summary>
sealed class RoadJoints<TEnd> where TEnd : class, IRoadEnd
{
    readonly List<RoadJoint<TEnd>> joints = [];
    readonly Stack<RoadJoint<TEnd>> unused = new();

    /// <summary>Includes released joints.</summary>
    public int SlotCount => joints.Count;
    public int Count => joints.Count - unused.Count;

    public RoadJoint<TEnd> this[TEnd end] => joints[end.CrosswalkIndex];

    /// <summary>Adds the end to its partner's joint, or to a joint of its own.</summary>
    public RoadJoint<TEnd> Join(TEnd end, TEnd? partner)
    {
        var joint = partner is { CrosswalkIndex: not -1 } ? this[partner] : Take();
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
