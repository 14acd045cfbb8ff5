namespace Streethaul.Sim.Samples;

/// <summary>Creates characters that create their entities themselves.</summary>
public abstract class NpcHybridSceneFactoryBase : SimpleCustomTypedFactoryBase
{
    public IEntityWorldService? entityWorldService;

    public void Construct(IEntityWorldService entityWorldService) => this.entityWorldService = entityWorldService;

    public SceneObject? Get(int index, Vector3 position, Quaternion rotation) => Get(GetName(index), position, rotation);

    /// <summary>The character isn't placed here, but by its own components.</summary>
    public SceneObject? Get(string? npcId, Vector3 position, Quaternion rotation) => Get(npcId);
}

public sealed class PlayerHybridSceneNpcFactory : NpcHybridSceneFactoryBase, IPlayerNpcFactory;
