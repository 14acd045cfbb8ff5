using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Asks for an area's people when it comes into range.</summary>
[CreatedOnRequest]
[RunsIn<EarlyEventGroup>]
public sealed class EnableSpawnAreaSystem : EntitySystem
{
    Query areas = null!;

    protected override void OnCreate()
    {
        areas = Entities.Query().All<SpawnAreaComponent>().Off<NodeAreaSpawnRequestedTag>().None<NodeAreaSpawnedTag, CulledEventTag>()
            .Any<InPermittedRangeTag, InViewOfCameraTag>();
        RunsOnlyWith(areas);
    }

    protected override void OnUpdate()
    {
        foreach (Chunk chunk in areas)
        {
            var requests = chunk.Enabled<NodeAreaSpawnRequestedTag>();
            foreach (int i in chunk)
                requests[i] = true;
        }
    }
}

/// <summary>An area out of range gets new people when it comes back.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class DisableSpawnAreaSystem : EntitySystem
{
    Query areas = null!;

    protected override void OnCreate()
    {
        areas = Entities.Query().All<SpawnAreaComponent, NodeAreaSpawnedTag, CulledEventTag>();
        RunsOnlyWith(areas);
    }

    protected override void OnUpdate()
    {
        foreach (Chunk chunk in areas)
        {
            var spawned = chunk.Enabled<NodeAreaSpawnedTag>();
            foreach (int i in chunk)
                spawned[i] = false;
        }
    }
}
