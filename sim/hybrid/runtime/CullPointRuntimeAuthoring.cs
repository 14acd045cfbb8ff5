using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Makes its object the point from which culling measures distances. The object also needs a <see cref="RuntimeEntityAuthoring"/> and a
/// <see cref="CopyTransformFromSceneObjectAuthoring"/>.
/// </summary>
public sealed class CullPointRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<CullPointTag>()];
}
