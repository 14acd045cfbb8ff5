using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Reports when enough nodes around the player are ready for pedestrians to spawn.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class PedestrianNodeInitializerSystem : SimpleSystemBase
{
    const int MIN_INIT_COUNT = 2;

    Query permittedSpawnPointGroup = null!;

    public bool IsInitialized { get; private set; }

    protected override void OnCreate()
    {
        permittedSpawnPointGroup = Entities.Query().Present<NodeSettingsComponent>().Absent<CustomSpawnerTag>()
            .None<CulledEventTag>().Any<InViewOfCameraTag, InPermittedRangeTag>();
        RunsOnlyWith(permittedSpawnPointGroup);
        Enabled = false;
    }

    public void Launch() => Enabled = true;

    protected override void OnUpdate()
    {
        if (permittedSpawnPointGroup.Count < MIN_INIT_COUNT)
            return;
        IsInitialized = true;
        Enabled = false;
    }
}
