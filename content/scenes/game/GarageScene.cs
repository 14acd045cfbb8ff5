/*
 * Assembles the garage scene in an order that follows its dependencies: the camera needs the
 * truck, the wash needs truck and camera, and the states need the wash. The room and the truck get
 * the same place and heading. Wear is shown through one mask, which is shared by the truck's paint
 * and the power wash. Switching between idle, washing and a finished job is left to the state
 * manager and the garage controller.
 */
namespace Streethaul.Content;

/// <summary>
/// The player's garage with the truck in it. It is the background of the title, the menus, the power wash and a job's result.
/// </summary>
public static class GarageScene
{
    static readonly Vector3 truckPlace = new(1.6f, 0, 0);
    const float TruckHeading = -28;

    public static void Fill(Scene scene)
    {
        AddLight(scene);
        GarageRoom.Add(scene, truckPlace, TruckHeading);
        var truck = ShownTruck.Add(scene, truckPlace, TruckHeading);
        var camera = AddCamera(scene, truck.Transform);
        var wash = AddWash(scene, truck, camera);
        AddStates(scene, wash);
    }

    static void AddLight(Scene scene)
    {
        var sun = scene.Create("Sun");
        sun.Transform.Rotation = Rotations.Look(new(0.55f, -0.75f, -0.45f));
        sun.Add<Sun>(s =>
        {
            s.AmbientIntensity = 1.1f;
            // By day the setup ends here, and intensity and sky colours keep their defaults.
            // Settings for both times of day belong above this line.
            if (!FixedHour.IsNight(scene.Host))
                return;
            // At night, the lamps of the hall replace the sun.
            s.Intensity = 0.75f;
            s.SkyTop = s.Horizon = Color.Hex("141d33");
        });
    }

    static Camera AddCamera(Scene scene, Transform truck)
    {
        var rig = scene.Create("View").Add<CameraRig>(r =>
        {
            r.Follow = truck;
            r.FollowOffset = new(0, 1.2f, -11);
            r.KeepsLevel = true;
            r.LookAt = truck;
            r.LookAtOffset = new(0, 1.5f, 0);
            // GarageView takes the orbit, the distance of 11 and the field of view as its resting
            // values in its first frame and swings round them. Changing them here therefore moves
            // the whole idle view.
            r.Orbit = new(122, 8);
            r.FieldOfView = 42;
            r.PositionLag = 0.2f;
        });
        rig.Object.Add<GarageView>(v => v.Rig = rig);
        var camera = scene.Create("Camera");
        camera.Add<RigFollower>();
        return camera.Add<Camera>(c => c.Effects = Game.Instance?.mainRendererData_garage);
    }

    static PowerWashOperation AddWash(Scene scene, SceneObject truck, Camera camera)
    {
        var hose = scene.Create("Hose");
        var spray = scene.Create("Spray", hose);
        spray.Add<SprayAtTruck>(s =>
        {
            s.Camera = camera;
            s.Truck = truck.Transform;
        });
        // Nothing should spray when the scene opens. The wash holds this object as its
        // particleTransform.
        spray.SetActive(false);
        var mask = new WearMask();
        var paint = TruckMaterials.PaintOf(scene.Host);
        // The paint reads the same mask that the wash receives below as wearTexture. With two
        // separate masks, washing would not show on the truck.
        paint.SetTexture("_WearMask", mask.Texture);
        paint.SetFloat(Game_Static.SHADER_PROPERTY_WEARMASKBLEND, 1);
        return scene.Create("Power wash").Add<PowerWashOperation>(w =>
        {
            w.garageCamera = camera;
            w.hoseObject = hose.Transform;
            w.particleTransform = spray;
            w.truckMaterial = paint;
            w.truckWindowMaterial = TruckMaterials.UnpaintedOf(scene.Host);
            w.wearTexture = mask;
            // Pairs the body's mesh with the truck's transform, so the surface for the spray
            // matches the truck as it stands, including its heading.
            w.truckSurface = new SprayedMesh(truck.Transform, TruckModel.Body);
        });
    }

    static void AddStates(Scene scene, PowerWashOperation wash)
    {
        var states = scene.Create("States");
        // Idle and MissionComplete have a blend from any state, while the one to PowerWash is
        // defined from Idle only.
        states.Add<GarageStateManager>(s => s.transitions.blends =
        [
            new(GarageState.Any, GarageState.Idle, 0, 0.2f),
            new(GarageState.Idle, GarageState.PowerWash, 0.1f, 0.1f),
            new(GarageState.Any, GarageState.MissionComplete, 0.3f, 0),
        ]);
        states.Add<GarageController>(c =>
        {
            c.powerWash = wash;
            // The hose is reached through the wash, which AddWash has already given it. Without
            // that, the lookup would fail on null.
            c.hose = wash.hoseObject!.Object;
            c.garageAmbienceTransform = states.Transform;
        });
    }
}
