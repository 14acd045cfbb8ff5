using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Looks at the player from above, always to the north, so that up is up.</summary>
static class GameplayCameras
{
    const float BlendTime = 0.5f; // seconds

    // Metres from somebody on foot.
    const float Up = 12.5f, Back = 11;

    public static CameraController Add(SceneObject eye) => eye.Add<CameraController>(c =>
    {
        c.noiseAmplitude = 0.4f;
        c.noiseFrequency = 20;
        c.noiseLength = 0.5f;
        c.cameras = new()
        {
            [CameraType.TopDownPersonPlayer] = AddRig(eye.Scene, "Walking", Up, Back),
            [CameraType.TopDownPersonCar] = AddRig(eye.Scene, "Driving", up: 24, back: 16),
            [CameraType.TrackingCamera] = AddRig(eye.Scene, "Steering", up: 30, back: 22),
            [CameraType.FreeFly] = AddFlight(eye.Scene),
        };
    });

    /// <summary>For the time until there is a player to follow.</summary>
    public static void LookAt(SceneObject eye, Vector3 start) =>
        eye.Transform.Place(start + new Vector3(0, Up, -Back), Rotations.Look(new(0, -Up, Back)));

    static CameraRig AddRig(Scene scene, string name, float up, float back) => scene.Create(name + " camera").Add<CameraRig>(r =>
    {
        r.Enabled = false;
        r.KeepsHeading = true;
        r.FollowOffset = new(0, up, -back);
        r.PositionLag = 0.12f;
        r.BlendTime = BlendTime;
    });

    static CameraRig AddFlight(Scene scene) => scene.Create("Flying camera").Add<CameraRig>(r =>
    {
        r.Enabled = false;
        r.LookAtOffset = new(0, 0, 10); // it is where it looks at
        r.BlendTime = BlendTime;
    });
}
