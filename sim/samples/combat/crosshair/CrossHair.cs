using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Marks where the player aims.</summary>
public sealed class CrossHair : SceneComponent;

/// <summary>How large the crosshair is drawn.</summary>
public struct CrossHairComponent
{
    public float TargetScale;

    /// <summary>As the scene object has it.</summary>
    public float CurrentScale;
}

/// <summary>Enabled while a new scale waits to be shown.</summary>
public struct CrossHairUpdateScaleTag;

/// <summary>Makes the crosshair, with the entity that moves it.</summary>
public sealed class CrossHairCreator : SceneComponent
{
    /// <summary>Where nobody sees it.</summary>
    static readonly Vector3 hidden = new(0, -100, 0);

    public Template? crossHairTemplate;

    public CrossHair? Create()
    {
        if (crossHairTemplate is null)
            return null;
        var o = Object.Scene.Create(crossHairTemplate, Object);
        var crossHair = o.GetOrAdd<CrossHair>();
        var entities = DefaultWorldHolder.Of(Host).Entities;
        var entity = entities.Create(
            [ComponentType.Of<LocalToWorld>(), ComponentType.Of<LocalTransform>(), ComponentType.Of<CrossHairComponent>(),
                ComponentType.Of<CrossHairUpdateScaleTag>(), ComponentType.Of<CopyTransformToSceneObject>()]);
        HybridEntityUtils.AddAuthoringComponents(entities, entity);
        entities.SetEnabled<CrossHairUpdateScaleTag>(entity, false);
        entities.Write<CrossHairComponent>(entity) = new CrossHairComponent { TargetScale = 1, CurrentScale = 1 };
        entities.Write<LocalTransform>(entity) = LocalTransform.At(hidden, Quaternion.Identity);
        // The crosshair has to follow its entity from the start.
        HybridEntityUtils.SetEntity(entities, o, entity, enableComponent: true);
        o.Transform.Position = hidden;
        return crossHair;
    }
}
