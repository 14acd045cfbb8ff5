using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Events at moments of a clip, such as footsteps. Both clips last a second.</summary>
public sealed class ClipEventsTest : IDisposable
{
    const float FrameTime = 0.1f;

    static readonly Skeleton skeleton = new(new Bone("Hips", -1, Vector3.Zero));
    static readonly CharacterAnimationContainer looks = CrowdBaker.Bake([new Figure("walker", new Mesh(), skeleton,
    [
        Clip("walk", new("left", 0.24f, 0.5f, 7, "gravel"), new("right", 0.74f)),
        Clip("sit", new("bend", 0.34f), new("rest", 0.96f)),
    ])], "Hips");
    static readonly GPUAnimationTemplate look = looks.GetSkinData(0)!.Template;
    static readonly AnimationTextureData walk = look.GetAnimations()[0];
    static readonly AnimationTextureData sit = look.GetAnimations()[1];

    /// <summary>Bones for attachments must be set before any skin is created.</summary>
    static ClipEventsTest() => look.AttachmentData!.AddBone("Hips", 0, new(0, -0.5f, 0), Vector3.Zero);

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly List<string> heard = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void Every_step_of_a_pedestrian_raises_one_event_in_its_frame()
    {
        CrowdSkinFactory skins = null!;
        SceneObject authored = null!;
        host.Load("Street", scene =>
        {
            authored = scene.Create("Walker").Add<GPUModelAuthoring>().Object;
            skins = scene.Create("Skins").Add<CrowdSkinFactory>(f => f.characterAnimationContainer = looks);
        });
        var world = DefaultWorldHolder.Of(host);
        var provider = world.CreateAndAddSystemManaged<CrowdSkinProviderSystem>();
        provider.Initialize(skins);
        provider.CreateBlobEntity();
        world.CreateAndAddSystemUnmanaged<CrowdAnimationEventSystem>();
        world.CreateAndAddSystemUnmanaged<AnimationEventCleanupSystem>();
        using var baking = new SceneBaking(typeof(GPUModelAuthoring).Assembly);
        baking.Bake(authored);
        var baked = baking.EntityOf(authored);
        var person = world.Entities.CopyFrom(baking.Finish())[baked];
        world.Entities.Add<ShaderTimeOffset>(person);
        world.Entities.Add(person, new ShaderPlaybackTime { Value = -1 });
        world.Entities.Add(person, new ShaderAnimSpeed { Value = 1 });
        world.Entities.Add(person, new SkinAnimatorData { CurrentAnimationHash = walk.AnimationHash });

        Step(2.5f);
        Assert.Equal("left right left right left", string.Join(" ", heard));

        // The person sits down in the middle of a step. The right foot is still heard.
        world.Entities.Write<SkinAnimatorData>(person).CurrentAnimationHash = sit.AnimationHash;
        Step(1);
        Assert.Equal("right rest bend", string.Join(" ", heard[5..]));

        // The bag hangs below the only bone.
        world.CreateAndAddSystemManaged<GPUSceneObjectAttachmentSystem>();
        var bag = host.ActiveScene!.Create("Bag");
        bag.Add<GPUAttachmentLink>().Attach(person, localBoneIndex: 0);
        Step(0.2f);
        Assert.Equal(-0.5f, bag.Transform.Position.Y, 0.001f);

        void Step(float seconds)
        {
            for (; seconds > FrameTime / 2; seconds -= FrameTime)
            {
                host.Step(FrameTime);
                foreach (var passed in world.Entities.Buffer<AnimationEventBufferElement>(person))
                {
                    heard.Add(walk.Events.Concat(sit.Events).Single(e => NameHash.Of(e.FunctionName) == passed.FunctionHash).FunctionName);
                    Assert.Equal(heard[^1] == "left" ? (0.5f, 7) : (0, 0), (passed.FloatParam, passed.IntParam));
                }
            }
        }
    }

    [Fact]
    public void A_single_model_plays_one_clip_to_its_end_and_the_next_one_once()
    {
        GPUAnimationModel model = null!;
        host.Load("Street", scene => model = scene.Create("Model").Add<GPUAnimationModel>(m => m.Template = look));
        model.OnAnimationEvent += e => heard.Add(e.FunctionName);
        model.OnStateChanged += state => heard.Add($"{state}");
        model.PlayTransition(walk, sit, transitionDuration: 0.2f);
        Run(3);
        Assert.Equal("left right TargetAnimation bend rest Complete", string.Join(" ", heard));
        Assert.False(model.IsPlaying);

        // After a pause the clip continues where it stopped.
        heard.Clear();
        model.Play(walk);
        Run(0.5f);
        model.PauseOrPlay();
        Run(3);
        Assert.Equal("left", string.Join(" ", heard));
        model.PauseOrPlay();
        Run(0.4f);
        Assert.Equal("left right", string.Join(" ", heard));
        model.Stop();
        Run(3);
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void A_clip_is_chosen_by_its_number_and_continues_when_a_transition_is_cancelled()
    {
        GPUAnimationModel model = null!;
        host.Load("Street", scene => model = scene.Create("Model").Add<GPUAnimationModel>(m => m.Template = look));
        model.OnAnimationEvent += e => heard.Add(e.FunctionName + e.StringParam);
        model.PlayTransition(walk, sit, transitionDuration: 0.2f);
        Run(0.5f);
        Assert.Equal(0.5f, model.PlaybackTimeNormalized, 0.01f);
        model.DisableTransition();
        Run(1);
        Assert.Equal((0.5f, true), (MathF.Round(model.PlaybackTimeNormalized, 2), model.IsPlaying));
        model.SetClip(1);
        Run(0.3f);
        model.SetClip(1);
        Run(0.2f);
        Assert.Equal("leftgravel right leftgravel bend", string.Join(" ", heard));
    }

    [Fact]
    public void A_crowd_without_skins_is_reported_in_the_log()
    {
        host.Load("Street", static _ => { });
        var provider = DefaultWorldHolder.Of(host).CreateAndAddSystemManaged<CrowdSkinProviderSystem>();
        provider.Initialize(host.ActiveScene!.Create("Skins").Add<CrowdSkinFactory>());
        Assert.Equal(Entity.Null, provider.CreateBlobEntity());
        Assert.Equal(["Animation container not assigned"], host.LogLines.Errors);
    }

    void Run(float seconds)
    {
        for (; seconds > FrameTime / 2; seconds -= FrameTime)
            host.Step(FrameTime);
    }

    static AnimationClip Clip(string name, params ClipEvent[] events) =>
        new(name, [.. Enumerable.Repeat(new SkeletonPose(skeleton), AnimationClip.FrameRate + 1)]) { Events = events };
}
