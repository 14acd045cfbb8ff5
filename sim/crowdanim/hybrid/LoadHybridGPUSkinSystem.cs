using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Replaces the crowd skins of pedestrians who come into view by scene objects, which continue the animation.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class LoadHybridGPUSkinSystem : BeginSimulationSystemBase
{
    const float SettlingTime = 0.1f; // seconds


    /// <summary>Handled after the loop, because waking scene objects may change entities.</summary>
    readonly List<Entity> due = [];
    Query people = null!;
    IHybridSkinFactory pedestrianSkinFactory = null!;

    public void Initialize(IHybridSkinFactory factory)
    {
        pedestrianSkinFactory = factory;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query()
            .Off<HybridLegacySkinTag>()
            .Present<HybridGPUSkinTag>()
            .All<AliveTag, InViewOfCameraTag>()
            .Present<SkinAnimatorData, LocalTransform>()
            .Present<DestinationComponent, PedestrianCommonSettings>()
            .Present<HybridGPUSkinData, AnimationStateComponent>()
            .None<CulledEventTag, PreventHybridSkinTagTag, CustomSkinTag>();
        RunsOnlyWith(people);
        RunsOnlyWith<CrowdSkinProviderSystem.Singleton>();
        RunsOnlyWith<AnimatorDataProviderSystem.Singleton>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        due.Clear();
        foreach (var chunk in people)
        {
            var settings = chunk.Read<PedestrianCommonSettings>();
            foreach (var i in chunk)
                if (now - settings[i].LoadSkinTimestamp >= HybridLoader.LoadSkinFrequency)
                    due.Add(chunk.Entities[i]);
        }
        foreach (var person in due)
        {
            ref var change = ref Entities.Write<HybridGPUSkinData>(person);
            if (change.InitTime == 0)
            {
                if (Swap(person, now))
                    Entities.Write<HybridGPUSkinData>(person).InitTime = now;
            }
            else if (now - change.InitTime > SettlingTime)
            {
                change.InitTime = 0;
                Confirm(person, now);
            }
        }
    }

    bool Swap(Entity person, float now)
    {
        if (pedestrianSkinFactory.Get(Entities.Read<PedestrianCommonSettings>(person).SkinIndex) is not { } o)
            return false;
        if (o.Get<PedestrianEntityRef>() is not { } link)
        {
            ObjectPoolHelper.ReturnToPool(o);
            return false;
        }
        var before = Entities.Read<AnimationStateComponent>(person);
        if (link.Animator is { } animator)
            GoOn(person, animator, now);
        if (Entities.IsEnabled<CustomAnimatorStateTag>(person))
            AskAgain(person, before);
        CrowdSkinRestart.Stop(Entities, person);
        var place = Entities.Read<LocalTransform>(person);
        o.Transform.Place(place.Position, place.Rotation);
        link.Initialize(person, Entities);
        var commands = GetCommandBuffer();
        HybridEntityUtils.SetEntity(commands, o, person, enableTransform: true);
        commands.Set(person, new AnimatorRef { Value = link.Animator });
        commands.SetEnabled<AnimatorRef>(person, true);
        PedestrianSceneObject.Follow(commands, Entities, person);
        commands.SetEnabled<GPUSkinTag>(person, false);
        commands.SetEnabled<MeshInstance>(person, false);
        return true;
    }

    /// <summary>Plays the clip of the crowd skin from the same moment on.</summary>
    void GoOn(Entity person, Animator animator, float now)
    {
        animator.AnimatesUnseen = true;
        // The crowd skin may be blending to another clip, so the movement's animation is set again.
        GetCommandBuffer().SetEnabled<MovementStateChangedEventTag>(person, true);
        var skin = Entities.Read<SkinAnimatorData>(person);
        var provider = Entities.Singleton<AnimatorDataProviderSystem.Singleton>();
        var state = provider.GetAnimationState(skin.CurrentAnimationHash);
        if (skin.CurrentAnimationHash == 0 || state == AnimationState.Default)
            return;
        var length =
            Entities.Singleton<CrowdSkinProviderSystem.Singleton>().GetClipData(skin.SkinIndex, skin.CurrentAnimationHash).ClipLength;
        var speed = Entities.Read<ShaderAnimSpeed>(person).Value;
        var time = LoadGPUSkinUtils.GetPlaybackTime(
            Entities.Read<ShaderPlaybackTime>(person).Value, Entities.Read<ShaderTimeOffset>(person).Value, speed, now);
        provider.PlayAnimationByGPUHash(animator, skin.CurrentAnimationHash, time, length, startTime: 0);
        animator.SetFloat(LegacyAnimatorSystem.AnimSpeedHash, speed);
        Entities.Write<AnimationStateComponent>(person).AnimationState = state;
    }

    /// <summary>Requests the custom animation again, because the crowd skin may not have started it yet.</summary>
    void AskAgain(Entity person, in AnimationStateComponent before)
    {
        Entities.Write<AnimationStateComponent>(person).NewAnimationState = before.Latest;
        GetCommandBuffer().SetEnabled<UpdateCustomAnimationTag>(person, true);
    }

    void Confirm(Entity person, float now)
    {
        Entities.Write<PedestrianCommonSettings>(person).LoadSkinTimestamp = now;
        if (Entities.Read<SceneObjectRef>(person).GetValue()?.Get<PedestrianEntityRef>()?.Animator is { } animator)
            animator.AnimatesUnseen = false;
        // If the pedestrian got his crowd skin back in between, his animator missed what changed meanwhile.
        if (Entities.IsEnabled<GPUSkinTag>(person))
            GetCommandBuffer().SetEnabled<MovementStateChangedEventTag>(person, true);
        GetCommandBuffer().SetEnabled<HybridLegacySkinTag>(person, true);
        GetCommandBuffer().SetEnabled<GPUSkinTag>(person, false);
        GetCommandBuffer().SetEnabled<MeshInstance>(person, false);
    }
}
