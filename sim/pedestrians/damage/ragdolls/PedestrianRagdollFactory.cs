namespace Streethaul.Sim.Pedestrians;

public interface IPedestrianRagdollFactory
{
    /// <summary>Returns null for a skin without a ragdoll.</summary>
    PedestrianRagdoll? SpawnRagdoll(int skinIndex);
}

/// <summary>Keeps a pool of ragdolls for each skin.</summary>
public sealed class PedestrianRagdollFactory : SceneComponent, IPedestrianRagdollFactory
{
    readonly Dictionary<int, ObjectPool> pools = [];
    int ragdollPoolSize;

    public void Construct(PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder, IPedestrianRagdollTemplateProvider provider)
    {
        ragdollPoolSize = pedestrianSpawnerConfigHolder.pedestrianSpawnerConfig!.ragdollPoolSize;
        var people = pedestrianSpawnerConfigHolder.pedestrianSettingsConfig!;
        // With a custom ragdoll type, the scene objects that show pedestrians are their own ragdolls.
        if (!people.hasRagdoll || people.HybridSkin && people.ragdollType != RagdollType.Default || ragdollPoolSize < 1)
            return;
        var templates = provider.GetTemplates();
        for (var skin = 0; skin < templates.Count; skin++)
        {
            if (templates[skin] is not { } template)
                continue;
            pools[skin] = PoolManager.Instance!.PoolForObject(template);
            pools[skin].preInstantiateCount = ragdollPoolSize;
        }
    }

    public PedestrianRagdoll? SpawnRagdoll(int skinIndex)
    {
        if (ragdollPoolSize > 0 && pools.TryGetValue(skinIndex, out var pool))
            return pool.Pop()?.Get<PedestrianRagdoll>();
        Log.Info($"Ragdoll index '{skinIndex}' not found");
        return null;
    }
}
