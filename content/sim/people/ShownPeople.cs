using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Content;

/// <summary>Draws animated people whom a scene places and moves itself, without a simulated city.</summary>
sealed class ShownPeople
{
    readonly EntityManager entities;

    public ShownPeople(Scene scene)
    {
        var services = scene.Create("People");
        services.Add<EntityWorldService>();
        var world = DefaultWorldHolder.Of(scene.Host);
        entities = world.Entities;
        entities.Add(entities.Create(), new GPUAnimationSettingsReference { Config = new GPUAnimationSettings() });
        world.CreateAndAddSystemUnmanaged<UpdatePermamentGPUSkinSystem>();
        world.CreateAndAddSystemUnmanaged<CrowdAnimatorBlendSystem>();
        var provider = world.CreateAndAddSystemManaged<CrowdSkinProviderSystem>();
        provider.Initialize(services.Add<PedestrianCrowdSkinFactory>(f => f.characterAnimationContainer = PeopleAnimations.Skins));
        provider.CreateBlobEntity();
        world.CreateAndAddSystemManaged<GPUSceneObjectAttachmentSystem>();
    }

    /// <summary>Adds a person at the origin.</summary>
    /// <param name="speed">Speed of the animation. 1 is the usual one.</param>
    /// <param name="seconds">Time at which the animation starts, so that not all people move in step.</param>
    public Entity Add(int skin, string clip, float speed = 1, float seconds = 0)
    {
        var look = PeopleAnimations.Skins.GetSkinData(skin)!;
        var person = entities.Create(
            ComponentType.Of<GPUSkinTag>(),
            ComponentType.Of<HasSkinTag>(),
            ComponentType.Of<DisableUnloadSkinTag>(),
            ComponentType.Of<UpdateSkinTag>(),
            ComponentType.Of<SkinUpdateComponent>(),
            ComponentType.Of<BlendAnimatorData>(),
            ComponentType.Of<BlendAnimatorTag>());
        entities.SetEnabled<BlendAnimatorTag>(person, false);
        entities.Add(person, new LocalToWorld { Value = Matrix4x4.Identity });
        entities.Add(person, new MeshInstance { Mesh = look.GetMesh(), Material = look.GetMaterial() });
        entities.Add(person, new SkinAnimatorData { SkinIndex = skin });
        var shader = new EntityCommandBuffer(entities);
        ShaderUtils.AddShaderComponents(shader, person, includeTransition: true);
        shader.Playback();
        entities.Write<ShaderAnimSpeed>(person).Value = speed;
        entities.Write<ShaderTimeOffset>(person).Value = seconds;
        Play(person, clip);
        return person;
    }

    public void Place(Entity person, in Matrix4x4 place) => entities.Write<LocalToWorld>(person).Value = place;

    public void Play(Entity person, string clip)
    {
        entities.Write<SkinUpdateComponent>(person).NewAnimationHash = AnimUtils.StringToHash(clip);
        entities.SetEnabled<UpdateSkinTag>(person, true);
    }
}
