using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>The player as a pedestrian of the city, without a gun, controlled by a <see cref="CourierController"/>.</summary>
static class Courier
{
    /// <summary>The player starts in a van.</summary>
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
        var input = new MotionInputOfLastDevice(
            camera.Host.Input,
            new TopDownMobileMotionInput(sticks, camera),
            new TopDownPCMotionInput(camera));
        return services.Add<PlayerHybridSceneNpcFactory>(f =>
        {
            f.autoPopulate = false; // the player is created by the code that places it in the city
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

        // With these components, the city and its cars recognise the player.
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
        PlayerOnFoot.AddCarFinder(o);
    });

    static void AddFigure(SceneObject o, Figure figure)
    {
        var bones = BoneObjects.Add(o, figure.Skeleton);
        o.Add<SkinRenderer>(r => r.Show(figure, bones));
        o.Add<Animator>(a => a.Control(PeopleAnimatorController.Controller, figure, bones));

        // Cars look for this component on everyone who gets in.
        o.Add<NpcWeaponHolder>(h => h.weaponAnchor = bones[(int)PersonBone.RightHand]);
    }
}
