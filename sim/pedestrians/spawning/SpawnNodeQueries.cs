using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>The nodes at which the spawner may let people appear.</summary>
sealed class SpawnNodeQueries(EntityManager entities, CullState spawnState)
{
    readonly Query unseen = Unseen(Nodes(entities), spawnState), permitted = Permit(Nodes(entities).None<CulledEventTag>(), spawnState);

    /// <summary>Wherever they are.</summary>
    public Query All { get; } = Nodes(entities);

    /// <summary>Those round the player, for the first fill.</summary>
    public Query InRange { get; } = Nodes(entities).None<CulledEventTag>();

    /// <summary>
    /// Those that may get somebody while the player looks on. If he sees every node there is, people have to appear before his eyes, or a
    /// small town would never get them back.
    /// </summary>
    public Query Permitted => unseen.IsEmpty ? InRange : permitted;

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
        CullState.CloseToCamera => nodes.All<InPermittedRangeTag>(),
        CullState.PreInitInCamera => nodes.Any<PreInitInCameraTag, InPermittedRangeTag>(),
        _ => nodes,
    };

    static Query Permit(Query nodes, CullState state) => state switch
    {
        CullState.InViewOfCamera => nodes,
        CullState.CloseToCamera => nodes.Any<NodeCanSpawnInVisionTag, InPermittedRangeTag>(),
        CullState.PreInitInCamera => nodes.Any<NodeCanSpawnInVisionTag, PreInitInCameraTag, InPermittedRangeTag>(),
        _ => nodes.Present<NodeCanSpawnInVisionTag>(),
    };
}
