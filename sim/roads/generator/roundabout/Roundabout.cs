namespace Streethaul.Sim.Roads;

/// <summary>
/// Defines the shape of a roundabout for the creator on the same object. Entrances lie on an outer circle, and the nodes of a one-way ring
/// on an inner one. Positions on the circle are parts of a full turn: 0 lies at +x, 0.25 at +z. Lengths are in metres, angles in degrees,
/// speeds in km/h.
/// </summary>
public sealed class Roundabout : SceneComponent, ICustomCreator
{
    public enum RoundaboutType
    {
        SingleInnerNode = 0,

        /// <summary>At each entrance, cars leave the ring at one node and join it at the next.</summary>
        DoubleInnerNodes = 1,
    }

    public enum GenerationType
    {
        /// <summary>The entrances are distributed evenly.</summary>
        InspectorOnly = 0,

        /// <summary>The entrances were placed by hand.</summary>
        Custom = 1,
    }

    public enum CenterType
    {
        Current = 0,
        Calculate = 1,
    }

    public enum RoadType
    {
        Default = 0,

        /// <summary>Cars only arrive by this road.</summary>
        OnewayIn = 1,

        /// <summary>Cars only leave by this road.</summary>
        OnewayOut = 2,
    }

    public class NodeData
    {
        public float InitialCircuralPosition;
        public float AdditiveCircuralPosition;

        public float CircularPosition => Clamp(InitialCircuralPosition + AdditiveCircuralPosition);
    }

    public sealed class EntranceNodeData : NodeData
    {
        public RoadType RoadType;

        /// <summary>0 for the creator's lane width.</summary>
        public float CustomLaneWidth;

        /// <summary>Number of lanes in each direction; 0 for the creator's number.</summary>
        public int CustomLaneCount;

        /// <summary>0 for the creator's value.</summary>
        public float DividerWidth;

        /// <summary>How far the entrance lies outside the outer circle.</summary>
        public float AdditiveOffset;
        public float AdditiveRotation;
    }

    public RoundaboutType Type = RoundaboutType.DoubleInnerNodes;
    public int EntranceNodeCount = 4;
    public float OuterRadius = 20;
    public float EntranceSpeedLimit = 30;
    public int EntrancePathPriority = -1;

    public float InnerRadius = 15;

    /// <summary>Distance from an entrance to the ring's nodes on either side of it, as part of a full turn.</summary>
    public float InnerBaseOffset = 0.05f;
    public int InnerLaneCount = 1;
    public float InnerLaneWidth = 2;
    public float InnerSpeedLimit = 30;
    public int InnerPathPriority = 1;
    public float InnerWaypointOffset = 3;

    /// <summary>Nodes of the ring that are closer than this get the same position.</summary>
    public float MinArcLength = 5;

    /// <summary>Whether the nodes of the ring move with an entrance that is moved by hand.</summary>
    public bool MoveInnerNodes = true;
    public TurnCurveType TurnCurveType = TurnCurveType.BezierQuad;

    /// <summary>How far the entrances are moved along the circle, as part of a full turn.</summary>
    public float BaseCircularOffset;
    public GenerationType CurrentGenerationType;

    /// <summary>Whether a roundabout that is built between existing nodes gets its size from their distance.</summary>
    public bool CalculateRadius = true;
    public bool MergeNodes = true;
    public CenterType CurrentCenterType;

    public bool GenerateOuterPedestrianRing = true;
    public float PedestrianNodeSpacing = 2;

    /// <summary>Distance of the walkway from the ring's edge.</summary>
    public float PedestrianRadiusOffset = 1;

    public List<NodeData> InnerNodes { get; } = [];
    public List<EntranceNodeData> EntranceNodes { get; } = [];

    public RoadSegmentCreator Creator =>
        field ??= Get<RoadSegmentCreator>() ?? throw new InvalidOperationException("A roundabout needs a RoadSegmentCreator");

    public int CircleInnerNodeCount => Type == RoundaboutType.DoubleInnerNodes ? 2 : 1;
    public int InnerNodeCount => EntranceNodeCount * CircleInnerNodeCount;
    public int TotalNodeCount => EntranceNodeCount + InnerNodeCount;
    public float CircleLength => InnerRadius * MathF.Tau;
    public float StepOffset => 1f / EntranceNodeCount;

    /// <summary>Wraps a position on the circle to the range from 0 to 1. Corrects one full turn at most.</summary>
    internal static float Clamp(float position)
    {
        if (position >= 1)
            position -= 1;
        return position < 0 ? position + 1 : position;
    }

    public void Create() => Create(force: false);

    /// <summary>Entrances that were placed by hand stay there, unless this is forced.</summary>
    public void Create(bool force)
    {
        Clear();
        if (force || CurrentGenerationType != GenerationType.Custom)
            this.SpreadEntrances();
        this.BuildNodesAndPaths();
    }

    /// <summary>Applies changed positions and settings.</summary>
    public void UpdateNodes(bool clear)
    {
        if (clear || Creator.TrafficNodeCount != TotalNodeCount)
            Clear();
        this.BuildNodesAndPaths();
    }

    internal void Clear()
    {
        Creator.roadSegmentType = RoadSegmentType.Roundabout;
        Creator.customCreator = this;
        Creator.Clear();
        Creator.EnsureTrafficNodes(TotalNodeCount);
        if (EntranceNodes.Count != EntranceNodeCount || InnerNodes.Count != InnerNodeCount)
            this.ChangeNodeCount();
    }

    public void ProcessCrosswalkConnections() => this.CreateCrosswalkPedestrianRing();

    // ---- the slots of the creator: each entrance, then its nodes on the ring ----

    public TrafficNode? GetEntranceNode(int entranceIndex) => GetNodeInSlot(entranceIndex * (CircleInnerNodeCount + 1));
    public bool IsEntranceNode(TrafficNode? node) =>
        node.Exists() && Creator.createdTrafficNodes.Contains(node) && node.TempCreatorLocalIndex % (CircleInnerNodeCount + 1) == 0;

    internal TrafficNode? GetRingNode(int innerIndex) => GetNodeInSlot(innerIndex + innerIndex / CircleInnerNodeCount + 1);

    TrafficNode? GetNodeInSlot(int slot) => Creator.createdTrafficNodes.Find(node => node.TempCreatorLocalIndex == slot);

    public Vector3 GetWorldCircularPosition(float normalizedCircularPos) => GetWorldCircularPosition(OuterRadius, normalizedCircularPos);

    public Vector3 GetWorldCircularPosition(float radius, float normalizedCircularPos) =>
        Transform.Position + Vector3.Transform(GetDirection(normalizedCircularPos) * radius, Transform.Rotation);

    /// <summary>The direction of traffic on the ring.</summary>
    internal Vector3 GetTangent(float normalizedCircularPos)
    {
        var direction = GetDirection(normalizedCircularPos);
        return Vector3.Transform(new Vector3(-direction.Z, 0, direction.X), Transform.Rotation);
    }

    static Vector3 GetDirection(float normalizedCircularPos)
    {
        var (sin, cos) = MathF.SinCos(normalizedCircularPos * MathF.Tau);
        return new Vector3(cos, 0, sin);
    }
}
