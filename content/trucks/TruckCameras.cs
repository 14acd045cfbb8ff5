/*
 * Builds four camera rigs for a truck and hands them to the components that use them. Each rig is
 * a scene object of its own that follows the truck or the cab, and gets a CameraLook if the player
 * may turn it. The two outside views also get collision and awning handling through KeepViewClear.
 * Add leaves all rigs disabled, so a view must be enabled before it shows anything.
 */
namespace Streethaul.Content;

using static TruckShape;

/// <summary>The views of the drive: from the driver's seat, from behind the truck, and from any side.</summary>
static class TruckCameras
{
    /// <summary>
    /// Measured from the truck, the line of sight drops 6.4 over a distance of 19, so it points
    /// about 19 degrees down.
    /// </summary>
    static readonly Vector3 behindTruck = new(0, 7.8f, -12.5f), aheadOfTruck = new(-0.2f, 1.4f, 6.5f);

    /// <summary>From this height one sees over the trailer for whom the truck has stopped.</summary>
    static readonly Vector3 behindTrailer = new(-1.2f, 13, -27);

    public static TruckCameraFunctions Add(SceneObject truck, Transform cab)
    {
        var back = Back(truck);
        // The order matters: TreeHider below picks its views by index.
        CameraRig[] cameras = [Cockpit(truck, cab), back, Orbital(truck), NoCamera(truck)];
        foreach (var rig in cameras)
            rig.Enabled = false;
        truck.Add<TreeHider>(t =>
        {
            t.driver = cameras[0];
            // The end of the range is exclusive, so this takes the back and orbital views and
            // leaves out NoCamera.
            t.outside = cameras[1..3];
            t.truck = truck.Transform;
        });
        return truck.Add<TruckCameraFunctions>(f =>
        {
            f.cameras = cameras;
            f.thirdPersonCameraFollow = back;
            // Back starts its rig with the same offset, so the view begins at the normal distance.
            f.normalThirdPersonCameraFollowOffset = behindTruck;
            f.farThirdPersonCameraFollowOffset = behindTrailer;
        });
    }

    static CameraRig Cockpit(SceneObject truck, Transform cab)
    {
        var rig = Rig(truck, "CockpitCamera", r =>
        {
            // Replaces the truck, which Rig has set, so that the eye moves with the cab.
            r.Follow = cab;
            r.FollowOffset = DriverEye;
            r.FieldOfView = 60;
        });
        rig.Object.Add<CameraLook>(l =>
        {
            l.rig = rig;
            l.isHead = true;
            l.looksAheadAgain = true;
            l.restingTilt = 7;
            l.maxTurn = 120;
            l.lowest = -35;
            l.highest = 25;
        });
        return rig;
    }

    static CameraRig Back(SceneObject truck)
    {
        var rig = Rig(truck, "BackCamera", r =>
        {
            r.FollowOffset = behindTruck;
            r.LookAt = truck.Transform;
            r.LookAtOffset = aheadOfTruck;
            r.KeepsLevel = true;
            r.HeadingLag = 0.35f;
            r.BlendTime = 0.4f;
        });
        rig.Object.Add<CameraLook>(l =>
        {
            l.rig = rig;
            l.looksAheadAgain = true;
            l.maxTurn = 120;
            // Narrower than the cockpit's range of -35 to 25.
            l.lowest = -12;
            l.highest = 20;
        });
        KeepViewClear(rig, truck);
        return rig;
    }

    static CameraRig Orbital(SceneObject truck)
    {
        var rig = Rig(truck, "OrbitalCamera", r =>
        {
            // Eye and target have the same height, so before Orbit is applied the line of sight is
            // level and 14 long.
            r.FollowOffset = new(0, 1.5f, -14);
            r.LookAt = truck.Transform;
            r.LookAtOffset = new(0, 1.5f, 0);
            r.KeepsLevel = true;
            r.Orbit = new(150, 14);
            r.BlendTime = 0.4f;
        });
        rig.Object.Add<CameraLook>(l =>
        {
            l.rig = rig;
            // The limits not set here keep the defaults of CameraLook.
            l.lowest = 2;
        });
        KeepViewClear(rig, truck);
        return rig;
    }

    /// <summary>
    /// Still a full rig that follows the truck, but it can't be turned and has no collision.
    /// </summary>
    static CameraRig NoCamera(SceneObject truck) => Rig(truck, "NoCamera", _ => { });

    static CameraRig Rig(SceneObject truck, string name, Action<CameraRig> setUp)
    {
        // The camera isn't a child of the truck, as it would then shake with the springs.
        var o = truck.Scene.Create(name);
        return o.Add<CameraRig>(r =>
        {
            // Set before setUp runs, so that a view can choose another target.
            r.Follow = truck.Transform;
            setUp(r);
        });
    }

    static void KeepViewClear(CameraRig rig, SceneObject truck)
    {
        rig.Object.Add<CameraCollision>(c =>
        {
            c.rig = rig;
            // Fetched once, here, so the truck needs its Body before the cameras are added.
            c.truck = truck.Get<Body>()!;
        });
        // The camera may come so close to a house that it would look out from under an awning.
        rig.Object.Add<RollsUpAwnings>(a => a.Box = new(default, Vector3.One));
    }
}
