namespace Streethaul.Sim.Samples;

/// <summary>Hands out characters that make their entities themselves.</summary>
public abstract class NpcHybridSceneFactoryBase : SimpleCustomTypedFactoryBase
{
    public IEntityWorldService? entityWorldService;

    public void Construct(IEntityWorldService entityWorldService) => this.entityWorldService = entityWorldService;

    public SceneObject? Get(int index, Vector3 position, Quaternion rotation) => Get(GetName(index), position, rotation);

    /// <summary>They go to their place themselves.</summary>
    public SceneObject? Get(string? npcId, Vector3 position, Quaternion rotation) => Get(npcId);
}

public sealed class PlayerHybridSceneNpcFactory : NpcHybridSceneFactoryBase, IPlayerNpcFactory;
