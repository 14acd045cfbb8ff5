namespace Streethaul.Content;

/// <summary>The player's truck with a trailer, seen from behind.</summary>
static class StreetTruck
{
    static readonly Vector3 start = new(2.8f, 0, -1.5f);

    /// <summary>Returns the ground that truck and trailer take up.</summary>
    public static (Transform, Bounds)[] Add(Scene scene)
    {
        var truck = scene.Create(PlayerTruck.Template);
        truck.Transform.Position = start;
        var trailer = scene.Create(Trailers.TrailerBox);
        trailer.Transform.Position = start + new Vector3(0, 0, TruckShape.FifthWheel.Z);
        truck.Add<StartsHitched>(s => s.Trailer = trailer.Get<TrailerHitch>());
        AddCamera(scene, truck.Transform);
        return [(truck.Transform, Bounds.FromMinMax(TruckShape.FrameBox.Min, TruckShape.CabBox.Max)), (trailer.Transform, TrailerShape.LoadBox)];
    }

    static void AddCamera(Scene scene, Transform truck)
    {
        scene.Create("Camera").Add<Camera>().Object.Add<RigFollower>();
        scene.Create("FollowTruck").Add<CameraRig>(rig =>
        {
            (rig.Follow, rig.FollowOffset, rig.KeepsLevel) = (truck, new(-1.2f, 6.6f, -26), true);
            (rig.LookAt, rig.LookAtOffset) = (truck, new(-0.2f, 2, 5.5f));
            (rig.HeadingLag, rig.FieldOfView) = (0.35f, 50);
        });
    }
}

/// <summary>Couples a trailer to its truck before the first frame.</summary>
public sealed class StartsHitched : SceneComponent
{
    public TrailerHitch? Trailer;

    protected override void FirstFrame()
    {
        var truck = Get<PalloweCarController>()!;
        PhysicsWorld.Of(Host).Sync();
        Trailer?.Attach(truck.vehicleRB!, truck, Object.Child(PlayerTruck.FifthWheelName)!.Transform, [truck.rearLeftWheelCollider, truck.rearRightWheelCollider]);
    }
}
