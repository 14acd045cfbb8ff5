namespace Streethaul.Sim.Roads;

/// <summary>A waypoint of a path.</summary>
public sealed class PathNode : SceneComponent
{
    /// <summary>In km/h, from this waypoint on.</summary>
    public float SpeedLimit { get; set; }

    /// <summary>Cars pass this waypoint in reverse.</summary>
    public bool BackwardDirection { get; set; }

    /// <summary>The waypoint allows other kinds of traffic than its path.</summary>
    public bool CustomGroup { get; set; }
    public TrafficGroupMask TrafficGroupMask { get; set; } = new();

    /// <summary>Cars may be spawned here.</summary>
    public bool SpawnNode { get; set; }

    /// <summary>Only for a waypoint at which cars may be spawned; 0 until the id is generated.</summary>
    public int UniqueID { get; internal set; }

    public float SpeedLimitMs => SpeedLimit / 3.6f;
    public TrafficGroupType CustomGroupType => TrafficGroupMask.GetValue();

    public void GenerateId()
    {
        if (SpawnNode && UniqueID == 0)
            UniqueID = UniqueIdUtils.GetUniqueID(this, Transform.Position);
    }

    /// <summary>Copies everything but <see cref="CustomGroup"/>.</summary>
    public void Copy(PathNode sourcePathNode)
    {
        SpeedLimit = sourcePathNode.SpeedLimit;
        BackwardDirection = sourcePathNode.BackwardDirection;
        TrafficGroupMask = sourcePathNode.TrafficGroupMask.GetClone();
        SpawnNode = sourcePathNode.SpawnNode;
        UniqueID = sourcePathNode.UniqueID;
    }
}
