using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Queries for the nodes at which pedestrians may spawn.</summary>
sealed class SpawnNodeQueries(EntityManager entities, CullState spawnState)
{
    readonly Query permitted = Permit(Nodes(entities).None<CulledEventTag>(), spawnState);

    /// <summary>All nodes, wherever the player is.</summary>
    public Query All { get; } = Nodes(entities);

    /// <summary>Nodes around the player, used to fill the city at the start.</summary>
    public Query InRange { get; } = Nodes(entities).None<CulledEventTag>();

    /// <summary>
    /// Nodes where pedestrians may spawn during the game: usually doors, and nodes out of the player's view. If there are none, pedestrians
    /// spawn in view, because a small town would never be filled again otherwise.
    /// </summary>
    public Query Permitted => permitted.IsEmpty ? InRange : permitted;

    /// <summary>Nodes in range with a limited number of places.</summary>
    public Query Limited { get; } = entities.Query()
        .Present<NodeCapacityComponent, NodeHasCapacityOptionTag>()
        .Any<InPermittedRangeTag, InViewOfCameraTag>();

    static Query Nodes(EntityManager entities) =>
        entities.Query()
            .All<NodeAvailableTag>()
            .Present<NodeSettingsComponent, DynamicBuffer<NodeConnectionDataElement>>()
            .Absent<CustomSpawnerTag>();

    static Query Permit(Query nodes, CullState state) => state switch
    {
        CullState.InViewOfCamera => nodes,
        CullState.CloseToCamera => nodes.Any<NodeCanSpawnInVisionTag, InPermittedRangeTag>(),
        CullState.PreInitInCamera => nodes.Any<NodeCanSpawnInVisionTag, PreInitInCameraTag, InPermittedRangeTag>(),
        _ => nodes.Present<NodeCanSpawnInVisionTag>(),
    };
}
