using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>To what a baked pedestrian node belongs, for the baking systems.</summary>
[BakingOnly]
public struct PedestrianNodeBakingData
{
    /// <summary>0 for nodes along a way.</summary>
    public int PedestrianNodeInstanceId;

    /// <summary>The light that people obey here, or none.</summary>
    public Entity LightEntity;

    /// <summary>The traffic node over whose road the node's crossing leads, or none.</summary>
    public Entity TrafficNodeScopeEntity;

    /// <summary>The crossroad of a node that has neither; once sections are cut, the node's segment.</summary>
    public Entity CrossroadEntity;
    public Vector3 Position;
}

/// <summary>A node along a way between two authored ones.</summary>
[BakingOnly]
public struct PedestrianSubNodeBakingData
{
    public Entity SourceEntity;
    public Entity TargetEntity;

    /// <summary>The one nearest to the target.</summary>
    public bool Last;
    public bool Oneway;
}

/// <summary>The node of the neighbouring piece that stands at the same place.</summary>
[BakingOnly]
public struct PedestrianNodeMergeBakingData
{
    public Entity MergeEntity;
}

/// <summary>The paths that cross the way at a node, by their instance ids.</summary>
[BakingOnly]
public struct PedestrianCrosswalkNodeBakingData
{
    public int[] Paths;
}
