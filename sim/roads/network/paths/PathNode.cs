namespace Streethaul.Sim.Roads;

/// <summary>A waypoint of a path.</summary>
public sealed class PathNode : SceneComponent
{
    /// <summary>In km/h, from this waypoint on.</summary>
    public float SpeedLimit { get; set; }

    /// <summary>Cars pass this waypoint in reverse.</summary>
    public bool BackwardDirection { get; set; }

    /// <summary>The waypoint admits other groups than its path.</summary>
    public bool CustomGroup { get; set; }
    public TrafficGroupMask TrafficGroupMask { get; set; } = new();

    /// <summary>Cars may appear here.</summary>
    public bool SpawnNode { get; set; }

    /// <summary>Of a waypoint at which cars may appear; 0 until it has been generated.</summary>
    public int UniqueID { get; internal set; }

    public float SpeedLimitMs => SpeedLimit / 3.6f;
    public TrafficGroupType CustomGroupType => TrafficGroupMask.GetValue();

    public void GenerateId()
    {
        if (SpawnNode && UniqueID == 0)
            UniqueID = UniqueIdUtils.GetUniqueID(this, Transform.Position);
    }

    /// <summary>Takes over everything but whether the waypoint has groups of its own.</summary>
    public void Copy(PathNode sourcePathNode)
    {
        SpeedLimit = sourcePathNode.SpeedLimit;
        BackwardDirection = sourcePathNode.BackwardDirection;
        TrafficGroupMask = sourcePathNode.TrafficGroupMask.GetClone();
        SpawnNode = sourcePathNode.SpawnNode;
        UniqueID = sourcePathNode.UniqueID;
    }
}
