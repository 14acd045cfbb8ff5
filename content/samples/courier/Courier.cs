using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>One of the city's people with a <see cref="CourierController"/>: a player without a gun.</summary>
static class Courier
{
    /// <summary>He starts in a van.</summary>
    public static PlayerSpawnDataConfig Start => new()
    {
        SelectedNpcID = nameof(Courier),
        CurrentSpawnPlayerType = PlayerSpawnDataConfig.SpawnPlayerType.Car,
    };

    public static PlayerHybridSceneNpcFactory AddFactory(
        SceneObject services,
        PlayerActorTracker player,
        Camera camera,
        InputManager sticks)
    {
        IMotionInput input = InputPlatform.IsMobile ? new TopDownMobileMotionInput(sticks, camera) : new TopDownPCMotionInput(camera);
        return services.Add<PlayerHybridSceneNpcFactory>(f =>
        {
            f.autoPopulate = false; // whoever puts the player into the city does it
            f.preset = new SimplePreset { templateData = { [nameof(Courier)] = Template(input, player) } };
        });
    }

    static Template Template(IMotionInput input, PlayerActorTracker player) => new(nameof(Courier), o =>
    {
        o.Layer = Layers.People;
        AddFigure(o, People.Figures.First(static figure => figure.Name == "Postman"));
        o.Add<CapsuleCollider>(ArmedPerson.SetShape);
        o.Add<Body>(b => b.IsKinematic = true);
        o.Add<CharacterController>();

        // By these the city and its cars know him.
        o.Add<PlayerActor>();
        o.Add<NpcCustomIdComponent>(c => c.id = nameof(Courier));
        o.Add<CopyTransformFromSceneObjectAuthoring>();
        o.Add<PlayerNpcRuntimeAuthoring>();
        o.Add<CourierController>(c =>
        {
            c.Input = input;
            c.Player = player;
        });
        o.Add<HybridEntityRuntimeAuthoring>();
        PlayerOnFoot.LetFindCars(o);
    });

    static void AddFigure(SceneObject o, Figure figure)
    {
        var bones = BoneObjects.Add(o, figure.Skeleton);
        o.Add<SkinRenderer>(r => r.Show(figure, bones));
        o.Add<Animator>(a => a.Control(PeopleController.Controller, figure, bones));

        // Cars ask everybody for his weapons.
        o.Add<NpcWeaponHolder>(h => h.weaponAnchor = bones[(int)PersonBone.RightHand]);
    }
}
