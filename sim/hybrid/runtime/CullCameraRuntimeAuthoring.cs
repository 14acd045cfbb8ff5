using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Culling measures distances from its object, and its camera decides what is in view. The object also needs a
/// <see cref="HybridEntityRuntimeAuthoring"/> and a <see cref="CopyTransformFromSceneObjectAuthoring"/>.
/// </summary>
public sealed class CullCameraRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public Camera? cameraRef;

    public ComponentType[] GetComponentSet() =>
        [ComponentType.Of<CullPointTag>(), ComponentType.Of<CameraData>(), ComponentType.Of<CameraDataRef>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        if (cameraRef.Exists())
            entityManager.Write<CameraDataRef>(entity).CameraRef = cameraRef;
        else
            Log.Error($"CullCameraRuntimeAuthoring. {root.Name} CameraRef is missing");
    }
}
