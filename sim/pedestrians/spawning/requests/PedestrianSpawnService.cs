namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets the game ask for people at nodes.</summary>
public sealed class PedestrianSpawnService : SingletonSceneComponent<PedestrianSpawnService>
{
    static EntityManager EntityManager => DefaultWorldUtils.EntityManager;

    protected override void FirstFrame() =>
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PedestrianSpawnQueueSystem, StructuralSystemGroup>(ignoreDuplicate: true);

    /// <param name="skinIndex">-1 for any.</param>
    public void Spawn(Entity nodeEntity, int skinIndex) => EntityManager.Singleton<PedestrianSpawnQueueSystem.Singleton>().AddSpawnEvent(nodeEntity, skinIndex);
}
