namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Replaces <see cref="CrowdAvoidanceSystem"/> in scenes with a navigation mesh: pedestrians also keep off its walls and follow its height.
/// </summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
[RunsAfter<Npc.NpcHashMapSystem>]
public sealed class CrowdAvoidanceNavMeshSystem : CrowdAvoidanceSystemBase
{
    protected override void OnCreate()
    {
        base.OnCreate();
        People.All<NavQueryIndexComponent>();
        RunsOnlyWith<NavMeshQueryHolderSystem.Singleton>();
    }

    private protected override NavigationQuery[] Queries => Entities.Singleton<NavMeshQueryHolderSystem.Singleton>().NavMeshQueries;
}
