namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// As <see cref="CrowdAvoidanceSystem"/>, for scenes with a navigation mesh: people also keep off its walls and follow its height.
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
