namespace Streethaul.Content;

using static TruckShape;

/// <summary>The views of the drive: from the driver's seat, from behind, and all round.</summary>
static class TruckCameras
{
    static readonly Vector3 behindTruck = new(0, 7.8f, -12.5f), behindTrailer = new(-1.2f, 8.4f, -26), aheadOfTruck = new(-0.2f, 1.4f, 6.5f);

    public static TruckCameraFunctions Add(SceneObject truck, Transform cab)
    {
        var back = Back(truck);
        CameraRig[] cameras = [Cockpit(truck, cab), back, Orbital(truck), Nothing(truck)];
        foreach (var rig in cameras) rig.Enabled = false;
        return truck.Add<TruckCameraFunctions>(f =>
        {
            (f.cameras, f.thirdPersonCameraFollow) = (cameras, back);
            (f.normalThirdPersonCameraFollowOffset, f.farThirdPersonCameraFollowOffset) = (behindTruck, behindTrailer);
        });
    }

    static CameraRig Cockpit(SceneObject truck, Transform cab)
    {
        var rig = Rig(truck, "CockpitCamera", r => (r.Follow, r.FollowOffset, r.FieldOfView) = (cab, DriverEye, 60));
        rig.Object.Add<CameraLook>(l => (l.rig, l.isHead, l.lean, l.widest, l.lowest, l.highest) = (rig, true, 7, 120, -35, 25));
        return rig;
    }

    static CameraRig Back(SceneObject truck)
    {
        var rig = Rig(truck, "BackCamera", r =>
        {
            (r.FollowOffset, r.LookAt, r.LookAtOffset) = (behindTruck, truck.Transform, aheadOfTruck);
            (r.KeepsLevel, r.HeadingLag, r.BlendTime) = (true, 0.35f, 0.4f);
        });
        KeepClear(rig, truck);
        return rig;
    }

    static CameraRig Orbital(SceneObject truck)
    {
        var rig = Rig(truck, "OrbitalCamera", r =>
        {
            (r.FollowOffset, r.LookAt, r.LookAtOffset) = (new(0, 1.5f, -14), truck.Transform, new(0, 1.5f, 0));
            (r.KeepsLevel, r.Orbit, r.BlendTime) = (true, new(150, 14), 0.4f);
        });
        rig.Object.Add<CameraLook>(l => (l.rig, l.lowest) = (rig, 2));
        KeepClear(rig, truck);
        return rig;
    }

    static CameraRig Nothing(SceneObject truck) => Rig(truck, "NoCamera", _ => { });

    static CameraRig Rig(SceneObject truck, string name, Action<CameraRig> setUp)
    {
        // a camera of its own: as the truck's child it would shake with the springs
        var o = truck.Scene.Create(name);
        return o.Add<CameraRig>(r =>
        {
            r.Follow = truck.Transform;
            setUp(r);
        });
    }

    static void KeepClear(CameraRig rig, SceneObject truck)
    {
        rig.Object.Add<CameraKeepsClear>(c => (c.rig, c.truck) = (rig, truck.Get<Body>()!));
        rig.Object.Add<TreesMakeWay>(t => (t.rig, t.truck) = (rig, truck.Transform));
    }
}
