using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>One pedestrian who is always in view, with animations that the test requests.</summary>
public sealed class CrowdAnimationTest : IDisposable
{
    const float FrameTime = 1 / 50f;

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly EntityWorld world;
    readonly PictureTaker taker = new();

    EntityManager Entities => world.Entities;

    public CrowdAnimationTest()
    {
        host.Load("Test", scene =>
        {
            scene.Create("Eye").Add<Camera>(c => c.Transform.Position = new(0, 2, -20));
            var authored = scene.Create("People");
            authored.Add<GPUAnimationSettingsAuthoring>();
            authored.Add<CrowdGPUAnimatorAuthoring>(a => a.animatorContainer = PeopleAnimations.Sequences());
            var settings = new PedestrianSettingsConfig
            {
                pedestrianRigType = NpcRigType.PureGPU,
                pedestrianSkinType = NpcSkinType.RigShowAlways
            };
            authored.Add<PedestrianAnimationStateAuthoring>(a =>
            {
                a.pedestrianSpawnerConfigHolder = authored.Add<PedestrianSpawnerConfigHolder>(h => h.pedestrianSettingsConfig = settings);
                a.animationCollectionContainer = PeopleAnimations.Clips;
                a.pedestrianAnimatorDataPreset = PeopleAnimations.Preset();
            });
            using var baking = new SceneBaking(typeof(GPUSkinTag).Assembly);
            baking.Bake(authored);
            DefaultWorldHolder.Of(host).Entities.CopyFrom(baking.Finish());
            var skins = authored.Add<PedestrianCrowdSkinFactory>(f => f.characterAnimationContainer = PeopleAnimations.Skins);
            var plan = new PedestrianPlan(host.EntityWorld!, new GeneralSettingDataSimulation(), settings);
            CrowdSkinSystems.CreateLoaders(plan);
            CrowdSkinSystems.Create(plan, skins, clean: false);
        });
        world = host.EntityWorld!;
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_pedestrian_slows_down_to_stand_and_can_sit_down_and_get_up()
    {
        var person = Add(skin: 3, Vector3.Zero);
        SetMovement(person, MovementState.Walking);
        Step(FrameTime);
        Assert.Equal(0, Shown());
        Step(3 * FrameTime);
        Assert.Equal(("Walking", 1), (ClipOf(person), Shown()));

        SetMovement(person, MovementState.Idle);
        Step(0.14f);
        var halfway = Entities.Read<FigurePose>(person);
        Assert.InRange(halfway.Share, 0.2f, 0.8f);
        Step(0.3f);
        Assert.Equal("Idle", ClipOf(person));
        Assert.False(Entities.IsEnabled<BlendAnimatorTag>(person));

        Request(person, AnimationState.StandToSit);
        Step(0.2f);
        Assert.Equal("StandToSit", ClipOf(person));
        Step(4);
        Assert.Equal("SittingIdle", ClipOf(person));
        Request(person, AnimationState.SitToStand);
        Step(5);
        Assert.Equal("Idle", ClipOf(person));
        Assert.False(Entities.IsEnabled<HasAnimTransitionTag>(person));
    }

    [Fact]
    public void A_talker_still_talks_after_being_out_of_view()
    {
        var person = Add(skin: 0, Vector3.Zero);
        SetMovement(person, MovementState.Idle);
        Step(0.2f);
        Request(person, AnimationState.Talking2);
        Step(0.5f);
        Assert.Equal("Talking2", ClipOf(person));
        foreach (var (gesture, clip) in new[] { (AnimationState.Talking1, "Talking1"), (AnimationState.Talking2, "Talking2") })
        {
            Change(commands => AnimatorStateExtension.ChangeAnimatorState(
                commands, person, ref Entities.Write<AnimationStateComponent>(person), gesture, immediateUpdate: true));
            Step(0.5f);
            Assert.Equal(clip, ClipOf(person));
        }

        Entities.SetEnabled<HasSkinTag>(person, false);
        Entities.SetEnabled<MeshInstance>(person, false);
        Step(1);
        Assert.Equal(("Talking2", 1), (ClipOf(person), Shown()));
    }

    [Fact]
    public void A_gesture_continues_without_a_jump_when_the_talk_ends()
    {
        var person = Add(skin: 0, Vector3.Zero);
        Entities.Write<PedestrianMovementSettings>(person).AnimationSpeed = 0.8f;
        SetMovement(person, MovementState.Idle);
        Step(0.2f);
        Request(person, AnimationState.Talking2);
        Step(5);
        Change(commands => AnimatorStateExtension.RemoveCustomAnimator(commands, person, customMovement: false));
        SetMovement(person, MovementState.Walking);
        for (var before = SecondsIn(person); ClipOf(person) == "Talking2"; before = SecondsIn(person))
        {
            Step(FrameTime);
            if (ClipOf(person) == "Talking2")
                Assert.InRange(SecondsIn(person) - before, 0, 2 * FrameTime);
        }
    }

    [Fact]
    public void A_crowd_takes_one_draw_call_for_each_skin_at_any_size()
    {
        Add(0, Vector3.Zero);
        Add(1, Vector3.One);
        foreach (var person in Entities.Query().Present<SkinAnimatorData>().ToArray())
            SetMovement(person, MovementState.Walking);
        Step(0.2f);
        var calls = taker.Take(host).Views[0].Runs.Count;
        for (var i = 0; i < 300; i++)
            SetMovement(Add(i % 2, new(i % 10 - 5, 0, i / 10)), MovementState.Walking);
        Step(0.2f);
        var picture = taker.Take(host);
        Assert.Equal((302, 2, 2), (picture.Objects.Count, calls, picture.Views[0].Runs.Count));
    }

    [Theory]
    [InlineData(0.4f)]
    [InlineData(7.3f)]
    public void A_carried_bag_stays_in_the_hand_and_single_models_move_like_the_crowd(float seconds)
    {
        var skin = 5;
        var hand = (int)PersonBone.RightHand;
        var person = Add(skin, new(3, 0, 1));
        world.GetOrCreate<InitGroup>().Add(world.GetOrCreate<GPUSceneObjectAttachmentSystem>());
        var scene = host.ActiveScene!;
        var bag = scene.Create("Bag");
        var second = scene.Create("Second bag");
        bag.Add<GPUAttachmentLink>().Attach(person, localBoneIndex: 0);
        var model = scene.Create("Model");
        model.Transform.Position = new(-3, 0, 1);
        var player = model.Add<GPUAnimationModel>(m =>
        {
            m.Template = PeopleAnimations.Skins.GetSkinData(skin)!.Template;
            m.AttachmentObject = second;
        });
        SetMovement(person, MovementState.Walking);
        Step(seconds);

        var clip = People.Figures[skin].Clip("Walking");
        var now = (float)world.Time.ElapsedTime % clip.Length;
        player.ManualTime = 0;
        player.Play(AnimUtils.StringToHash(clip.Name));
        player.SetBone(hand);
        player.ManualTime = now;
        host.Step(0);
        var places = new Matrix4x4[People.Figures[skin].Skeleton.Count];
        People.Figures[skin].Skeleton.Place(clip.Frames[(int)MathF.Round(now * AnimationClip.FrameRate)], places);
        Assert.True(
            Vector3.Distance(places[hand].Translation, bag.Transform.Position - new Vector3(3, 0, 1)) < 0.06f,
            $"{places[hand].Translation} {bag.Transform.Position}");
        Assert.True(
            Vector3.Distance(places[hand].Translation, second.Transform.Position - new Vector3(-3, 0, 1)) < 0.03f,
            $"{places[hand].Translation} {second.Transform.Position}");

        var clips = player.Template.DataContainer.textureDatas;
        var number = Array.FindIndex(clips, baked => baked == player.GetAnimationByHash(AnimUtils.StringToHash(clip.Name)));
        var bone = player.GetBoneWorldMatrix(number, hand, now + clip.Length, interpolate: true);
        Assert.True(Vector3.Distance(bone.Translation, second.Transform.Position) < 0.001f);

        // Without interpolation, the second bag stays where it is in frame 5 until frame 6 begins.
        var baked = player.GetAnimationByHash(AnimUtils.StringToHash(clip.Name))!;
        player.ManualTime = 0;
        player.Play(new AnimationTextureData
        {
            ClipLength = baked.ClipLength,
            TextureOffset = baked.TextureOffset,
            BoneCount = baked.BoneCount,
            FrameCount = baked.FrameCount,
            Interpolate = false,
        });
        player.ManualTime = 5.9f / AnimationClip.FrameRate;
        host.Step(0);
        People.Figures[skin].Skeleton.Place(clip.Frames[5], places);
        Assert.Equal(0, Vector3.Distance(places[hand].Translation, second.Transform.Position - new Vector3(-3, 0, 1)), 0.001f);
    }

    /// <summary>It used to have no place at all in such a clip, and to be turned wrongly by a model with a scale.</summary>
    [Fact]
    public void A_tall_model_carries_a_thing_in_a_clip_of_a_single_frame()
    {
        var figure = People.Figures[0];
        var pose = figure.Clip("Walking").Frames[0];
        var skins = CrowdBaker.Bake([new Figure("Statue", figure.Mesh, figure.Skeleton, [new AnimationClip("Pose", pose)])]);
        var thing = host.ActiveScene!.Create("Thing");
        var model = host.ActiveScene.Create("Model").Add<GPUAnimationModel>(m =>
        {
            m.Template = skins.GetSkinData(0)!.Template;
            m.AttachmentObject = thing;
        });
        model.Transform.LocalScale = new(1.3f);
        model.SetBone((int)PersonBone.RightHand);
        Step(1);
        var places = new Matrix4x4[figure.Skeleton.Count];
        figure.Skeleton.Place(pose, places);
        Assert.Equal(0, Vector3.Distance(1.3f * places[(int)PersonBone.RightHand].Translation, thing.Transform.Position), 0.001f);
        Assert.Equal(1, thing.Transform.Rotation.Length(), 0.001f);
    }

    Entity Add(int skin, Vector3 place)
    {
        var person = Entities.Create();
        Entities.Add(
            person,
            ComponentType.Of<LocalToWorld>(),
            ComponentType.Of<AliveTag>(),
            ComponentType.Of<DisableUnloadSkinTag>(),
            ComponentType.Of<StateComponent>(),
            ComponentType.Of<SkinUpdateComponent>(),
            ComponentType.Of<BlendAnimatorData>(),
            ComponentType.Of<AnimationTransitionData>(),
            ComponentType.Of<AnimationStateComponent>(),
            ComponentType.Of<GPUSkinTag>());
        Entities.Add(person, LocalTransform.At(place, Quaternion.Identity));
        Entities.Add(person, new SkinAnimatorData { SkinIndex = skin, LoadSkinTimestamp = -1 });
        Entities.Add(person, new PedestrianCommonSettings { SkinIndex = skin });
        Entities.Add(person, new PedestrianMovementSettings { AnimationSpeed = 1 });
        Off<MeshInstance>(person);
        Off<HasSkinTag>(person);
        Off<MovementStateChangedEventTag>(person);
        Off<UpdateSkinTag>(person);
        Off<BlendAnimatorTag>(person);
        Off<HasAnimTransitionTag>(person);
        Off<CustomAnimatorStateTag>(person);
        Off<HasCustomAnimationTag>(person);
        Off<UpdateCustomAnimationTag>(person);
        Off<WaitForCustomAnimationTag>(person);
        Off<ExitCustomAnimationTag>(person);
        Change(commands => ShaderUtils.AddShaderComponents(commands, person, includeTransition: true));
        return person;
    }

    void Off<T>(Entity person)
    {
        Entities.Add<T>(person);
        Entities.SetEnabled<T>(person, false);
    }

    void Change(Action<EntityCommandBuffer> record)
    {
        var commands = new EntityCommandBuffer(Entities);
        record(commands);
        commands.Playback();
    }

    void SetMovement(Entity person, MovementState movement)
    {
        Entities.Write<StateComponent>(person).MovementState = movement;
        Entities.SetEnabled<MovementStateChangedEventTag>(person, true);
    }

    void Request(Entity person, AnimationState animation) =>
        Change(commands => AnimatorStateExtension.AddCustomAnimatorState(commands, person, animation, customMovement: false));

    void Step(float seconds)
    {
        for (; seconds > FrameTime / 2; seconds -= FrameTime)
            host.Step(FrameTime);
    }

    int Shown() => taker.Take(host).Objects.Count;

    /// <summary>The playback time of the person's clip, in seconds.</summary>
    float SecondsIn(Entity person) => LoadGPUSkinUtils.GetPlaybackTime(
        Entities.Read<ShaderPlaybackTime>(person).Value,
        Entities.Read<ShaderTimeOffset>(person).Value,
        Entities.Read<ShaderAnimSpeed>(person).Value,
        (float)world.Time.ElapsedTime) % Entities.Read<ShaderClipLength>(person).Value;

    string ClipOf(Entity person)
    {
        var skin = Entities.Read<SkinAnimatorData>(person);
        return PeopleAnimations.Skins.GetSkinData(skin.SkinIndex)!.GetAnimations()
            .FirstOrDefault(a => a.AnimationHash == skin.CurrentAnimationHash)?.AnimationName
            ?? "";
    }
}
