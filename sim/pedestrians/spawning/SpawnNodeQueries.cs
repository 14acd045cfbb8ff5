using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>The nodes at which the spawner may let people appear.</summary>
sealed class SpawnNodeQueries(EntityManager entities, CullState spawnState)
{
    /// <summary>Wherever they are.</summary>
    public Query All { get; } = Nodes(entities);

    /// <summary>Those round the player, for the first fill.</summary>
    public Query InRange { get; } = Nodes(entities).None<CulledEventTag>();

    /// <summary>Those that may get somebody while the player looks on.</summary>
    public Query Permitted { get; } = Unseen(Nodes(entities).None<CulledEventTag>(), spawnState);

    /// <summary>Those in range that hold only so many people.</summary>
    public Query Limited { get; } = entities.Query()
        .Present<NodeCapacityComponent, NodeHasCapacityOptionTag>()
        .Any<InPermittedRangeTag, InViewOfCameraTag>();

    static Query Nodes(EntityManager entities) =>
        entities.Query()
            .All<NodeAvailableTag>()
            .Present<NodeSettingsComponent, DynamicBuffer<NodeConnectionDataElement>>()
            .Absent<CustomSpawnerTag>();

    static Query Unseen(Query nodes, CullState state) => state switch
    {
        CullState.InViewOfCamera => nodes,
        CullState.CloseToCamera => nodes.Any<NodeCanSpawnInVisionTag, InPermittedRangeTag>(),
        CullState.PreInitInCamera => nodes.Any<NodeCanSpawnInVisionTag, PreInitInCameraTag, InPermittedRangeTag>(),
        _ => nodes.Present<NodeCanSpawnInVisionTag>(),
    };
}
