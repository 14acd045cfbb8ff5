/*
 * Hands out indices from the shared queue of free navigation queries, to which
 * NavMeshQueryCleanSystem returns them.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Assigns a free navigation query to each pedestrian who asks for one, as long as there are any.</summary>
[CreatedOnRequest]
[RunsIn<BeginSimulationGroup>]
public sealed class NavMeshQueryAllocateSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        // Pooled or culled pedestrians are left out, or they would take back the index that was
        // just released.
        people = Entities.Query().All<NavQueryIndexComponent, NavQueryAllocateIndexTag>().None<PooledEventTag, CulledEventTag>();
        RunsOnlyWith<NavMeshQueryHolderSystem.Singleton>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        var free = Entities.Singleton<NavMeshQueryHolderSystem.Singleton>().FreeIndices;
        foreach (var chunk in people)
        {
            var indices = chunk.Write<NavQueryIndexComponent>();
            var asks = chunk.Enabled<NavQueryAllocateIndexTag>();
            foreach (var i in chunk)
            {
                // The request ends even if the queue is empty; the index is then -1, which means
                // that he has no query.
                asks[i] = false;
                indices[i].Value = free.TryDequeue(out var index) ? index : -1;
            }
        }
    }
}
