using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Reports when enough nodes around the player are ready for pedestrians to spawn.</summary>
[RunsIn<StructuralSystemGroup>]
public sealed class PedestrianNodeInitializerSystem : NearNodesSystem
{
    protected override Query Choose(Query nodes) => nodes.Present<NodeSettingsComponent>().Absent<CustomSpawnerTag>();
}
