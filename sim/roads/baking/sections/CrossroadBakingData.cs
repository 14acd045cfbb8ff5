namespace Streethaul.Sim.Roads;

/// <summary>A junction or a part of one, for the baking systems.</summary>
[BakingOnly]
public struct CrossroadBakingData
{
    public int InstanceId;
    public Vector3 Position;

    /// <summary>Hash of the ground square in which it lies.</summary>
    public int PositionHash;
    public Guid SceneHashCode;
    public int SectionIndex;

    public Entity[] TrafficNodeScopes;

    /// <summary>Nodes along paths that lie in this part.</summary>
    public Entity[] SubNodes;
    public bool HasInnerSubNodes;
    public bool HasSubNodes;
}

/// <summary>Marks the parts into which streaming divides a junction.</summary>
[BakingOnly]
public struct CrossroadSubSegmentTag;
