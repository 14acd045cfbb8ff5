using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Hides a pedestrian's skin while his ragdoll is shown, and shows it again.</summary>
sealed class SkinOfFallen(EntityManager entities, IHybridSkinFactory? hybridSkinFactory)
{
    PedestrianSettings Settings => entities.Singleton<PedestrianSettingsReference>().Config;

    /// <summary>
    /// Hides the crowd skin and removes the scene object, because a pedestrian who has just come into view may have both.
    /// </summary>
    public void Hide(EntityCommandBuffer commands, Entity person)
    {
        if (entities.Has<MeshInstance>(person))
            entities.SetEnabled<MeshInstance>(person, false);
        if (!entities.Has<SceneObjectRef>(person))
            return;
        // The object stays until the commands run, because the ragdoll takes over its pose in this frame.
        commands.Run(person, RemoveObject);
        commands.SetEnabled<HasSkinTag>(person, false);
    }

    static void RemoveObject(EntityManager entities, Entity person)
    {
        var commands = new EntityCommandBuffer(entities);
        PedestrianSceneObject.Remove(commands, entities, person);
        commands.Playback();
    }

    /// <param name="animator">Animator of the ragdoll at the end of getting up.</param>
    public void Show(EntityCommandBuffer commands, Entity person, Animator? animator)
    {
        var (hybrid, gpu) = GetSkinType(person);
        if (gpu)
            ShowCrowdSkin(person, animator);
        if (hybrid)
            ShowSceneObject(commands, person);
        if (entities.Has<HybridGPUSkinTag>(person))
            EndChange(person, hybrid);
        // A pedestrian out of view gets his skin from the skin loader when he comes into view.
        entities.SetEnabled<HasSkinTag>(person, gpu || hybrid);
    }

    /// <summary>Ends a change of skins that the fall interrupted. Otherwise the skin loaders would add a second scene object.</summary>
    void EndChange(Entity person, bool isSceneObject)
    {
        entities.SetEnabled<HybridLegacySkinTag>(person, isSceneObject);
        entities.SetEnabled<GPUSkinTag>(person, !isSceneObject);
        entities.Write<HybridGPUSkinData>(person).InitTime = 0;
    }

    void ShowCrowdSkin(Entity person, Animator? animator)
    {
        entities.SetEnabled<MeshInstance>(person, true);
        if (animator is null)
            return;
        var state = animator.GetCurrentState(0);
        var startTime = state.Length > 0 ? state.NormalizedTime * state.Length % state.Length : 0;
        if (CrowdSkinRestart.Show(entities, person, AnimationState.Idle, startTime))
            entities.SetEnabled<UpdateSkinTag>(person, true);
    }

    void ShowSceneObject(EntityCommandBuffer commands, Entity person)
    {
        PedestrianSceneObject.Follow(commands, entities, person);
        if (hybridSkinFactory?.Get(entities.Read<PedestrianCommonSettings>(person).SkinIndex) is not { } skin)
            return;
        if (Settings.RigType == NpcRigType.HybridShapeGPU)
        {
            skin.Get<NpcHybridEntityRef>()?.Initialize(person, entities);
            HybridEntityUtils.SetEntity(commands, skin, person, enableTransform: true);
        }
        else if (skin.Get<PedestrianEntityRef>() is { } link)
        {
            link.Initialize(person, entities);
            HybridEntityUtils.SetEntity(commands, skin, person, enableTransform: true);
            commands.Set(person, new AnimatorRef { Value = link.Animator });
            commands.SetEnabled<AnimatorRef>(person, true);
        }
        var place = entities.Read<LocalTransform>(person);
        if (skin.Get<Body>() is { } body)
            body.Place(place.Position, place.Rotation);
        else
            skin.Transform.Place(place.Position, place.Rotation);
    }

    (bool Hybrid, bool Gpu) GetSkinType(Entity person)
    {
        var inView = entities.IsEnabled<InViewOfCameraTag>(person);
        var isShown = inView || Settings.SkinType == NpcSkinType.RigShowAlways;
        var keepsCrowdSkin = entities.Has<PreventHybridSkinTagTag>(person) && entities.IsEnabled<PreventHybridSkinTagTag>(person);
        return Settings.RigType switch
        {
            NpcRigType.HybridLegacy => (isShown, false),
            NpcRigType.PureGPU => (false, isShown),
            NpcRigType.HybridAndGPU => (inView, !inView),
            NpcRigType.HybridOnRequestAndGPU => (!keepsCrowdSkin, keepsCrowdSkin),
            NpcRigType.HybridShapeGPU => (isShown, true),
            _ => (false, false),
        };
    }
}
