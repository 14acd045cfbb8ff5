using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Reports when enough nodes around the player are ready for pedestrians to spawn.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class PedestrianNodeInitializerSystem : NearNodesSystem
{
    Query permittedSpawnPointGroup = null!;

    protected override void OnCreate()
    {
        permittedSpawnPointGroup = FindNearNodes().Present<NodeSettingsComponent>().Absent<CustomSpawnerTag>();
        WaitFor(permittedSpawnPointGroup);
    }

    protected override void OnUpdate() => Check(permittedSpawnPointGroup);
}
