using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Requests the pedestrians of an area when it comes into range.</summary>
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

    protected override void OnUpdate() => areas.SetEnabled<NodeAreaSpawnRequestedTag>(true);
}

/// <summary>Resets areas that are out of range, so that they get new pedestrians when they are in range again.</summary>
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

    protected override void OnUpdate() => areas.SetEnabled<NodeAreaSpawnedTag>(false);
}
