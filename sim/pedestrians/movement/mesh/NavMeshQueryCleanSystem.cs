/*
 * Puts the indices of pooled or culled pedestrians back into the queue from which
 * NavMeshQueryAllocateSystem serves others.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Releases the navigation queries of pedestrians who are removed or culled.</summary>
[CreatedOnRequest]
[RunsIn<BeforeDestroyGroup>]
public sealed class NavMeshQueryCleanSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query().All<NavQueryIndexComponent>().Any<PooledEventTag, CulledEventTag>();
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
                // He may match again in later frames. An index of 7 is queued once and becomes -1,
                // so it can't be given to two pedestrians.
                if (indices[i].Value == -1)
                    continue;
                free.Enqueue(indices[i].Value);
                indices[i].Value = -1;
                // Asks for a new query in advance; the request is served once he is neither pooled
                // nor culled.
                asks[i] = true;
            }
        }
    }
}
