using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>Marks the scene object that shows where the player aims.</summary>
public sealed class CrossHair : SceneComponent;

/// <summary>The size of the crosshair.</summary>
public struct CrossHairComponent
{
    public float TargetScale;

    /// <summary>The scale that the scene object has now.</summary>
    public float CurrentScale;
}

/// <summary>Enabled while <see cref="CrossHairComponent.TargetScale"/> has to be applied to the scene object.</summary>
public struct CrossHairUpdateScaleTag;

/// <summary>Creates the crosshair, and the entity that moves it.</summary>
public sealed class CrossHairCreator : SceneComponent
{
    /// <summary>Far below the ground, where the crosshair can't be seen.</summary>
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
        // The link is enabled at once, so that the crosshair follows its entity from the start.
        HybridEntityUtils.SetEntity(entities, o, entity, enableComponent: true);
        o.Transform.Position = hidden;
        return crossHair;
    }
}
