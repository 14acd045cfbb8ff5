using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Culls by the distance from its object. The object also needs a <see cref="RuntimeEntityAuthoring"/> and a
/// <see cref="CopyTransformFromSceneObjectAuthoring"/>.
/// </summary>
public sealed class CullPointRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<CullPointTag>()];
}
