using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>What a baked pedestrian node belongs to, for the baking systems.</summary>
[BakingOnly]
public struct PedestrianNodeBakingData
{
    /// <summary>0 for nodes along a link.</summary>
    public int PedestrianNodeInstanceId;

    /// <summary>The light that pedestrians obey here, or none.</summary>
    public Entity LightEntity;

    /// <summary>The traffic node over whose road the node's crosswalk leads, or none.</summary>
    public Entity TrafficNodeScopeEntity;

    /// <summary>
    /// At first, the junction of a node that has neither light nor crosswalk. Once the roads are divided into sections, the road piece, or
    /// the part of one, to which the node belongs.
    /// </summary>
    public Entity CrossroadEntity;
    public Vector3 Position;
}

/// <summary>A node along a link between two authored ones.</summary>
[BakingOnly]
public struct PedestrianSubNodeBakingData
{
    public Entity SourceEntity;
    public Entity TargetEntity;

    /// <summary>True for the node nearest to the target.</summary>
    public bool Last;
    public bool Oneway;
}

/// <summary>The neighbouring piece's node at the same position.</summary>
[BakingOnly]
public struct PedestrianNodeMergeBakingData
{
    public Entity MergeEntity;
}

/// <summary>The paths that cross a crosswalk, by their instance ids.</summary>
[BakingOnly]
public struct PedestrianCrosswalkNodeBakingData
{
    public int[] Paths;
}
