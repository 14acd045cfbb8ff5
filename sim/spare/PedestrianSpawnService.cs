/*
 * Lets callers request a pedestrian by adding an event to the singleton of
 * PedestrianSpawnQueueSystem. The first frame makes sure that this system exists, so Spawn should
 * not be called before then.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets game code spawn pedestrians at nodes.</summary>
public sealed class PedestrianSpawnService : SingletonSceneComponent<PedestrianSpawnService>
{
    EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    protected override void FirstFrame() =>
        DefaultWorldHolder.Of(Host).CreateAndAddSystemUnmanaged<PedestrianSpawnQueueSystem>(ignoreDuplicate: true);

    /// <param name="skinIndex">-1 for any.</param>
    public void Spawn(Entity nodeEntity, int skinIndex) =>
        EntityManager.Singleton<PedestrianSpawnQueueSystem.Singleton>().AddSpawnEvent(nodeEntity, skinIndex);
}
