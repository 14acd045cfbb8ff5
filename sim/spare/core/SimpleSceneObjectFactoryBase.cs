/*
 * Hands out objects from a single pool; Get returns null until Populate or CreatePools has set it
 * up.
 */
namespace Streethaul.Sim;

public abstract class SimpleSceneObjectFactoryBase : FactoryBase
{
    ObjectPool? objectPool;

    public Template template = null!;

    private protected override void CreatePools() => Populate();

    /// <summary>
    /// Only the first call uses the template; replacing the template later doesn't change the
    /// existing pool.
    /// </summary>
    public void Populate() => objectPool ??= SetUpPool(template);

    public SceneObject? Get() => objectPool?.Pop();
}
