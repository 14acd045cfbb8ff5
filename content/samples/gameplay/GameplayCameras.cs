using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// The cameras of the gameplay scenes. Those that look at the player from above always face north, so that the keys for up and down match
/// the picture.
/// </summary>
static class GameplayCameras
{
    const float BlendTime = 0.5f; // seconds

    /// <summary>Distance of each camera from the player in metres: upwards, and backwards to the south.</summary>
    static readonly Dictionary<CameraType, (float Up, float Back)> distances = new()
    {
        [CameraType.TopDownPersonPlayer] = (12.5f, 11),
        [CameraType.TopDownPersonCar] = (24, 16),
        [CameraType.TrackingCamera] = (30, 22),
    };

    public static CameraController Add(SceneObject eye) => eye.Add<CameraController>(c =>
    {
        c.noiseAmplitude = 0.4f;
        c.noiseFrequency = 20;
        c.noiseLength = 0.5f;
        c.cameras = new()
        {
            [CameraType.TopDownPersonPlayer] = AddRig(eye.Scene, "Walking", CameraType.TopDownPersonPlayer),
            [CameraType.TopDownPersonCar] = AddRig(eye.Scene, "Driving", CameraType.TopDownPersonCar),
            [CameraType.TrackingCamera] = AddRig(eye.Scene, "Steering", CameraType.TrackingCamera),
            [CameraType.FreeFly] = AddFlight(eye.Scene),
        };
    });

    /// <summary>
    /// Places the camera until there is a player to follow. Its view is the same as that of the camera that follows the player later.
    /// </summary>
    public static void LookAt(SceneObject eye, Vector3 start, CameraType type)
    {
        var (up, back) = distances[type];
        eye.Transform.Place(start + new Vector3(0, up, -back), Rotations.Look(new(0, -up, back)));
    }

    static CameraRig AddRig(Scene scene, string name, CameraType type) => scene.Create(name + " camera").Add<CameraRig>(r =>
    {
        r.Enabled = false;
        r.KeepsHeading = true;
        r.FollowOffset = new(0, distances[type].Up, -distances[type].Back);
        r.PositionLag = 0.12f;
        r.BlendTime = BlendTime;
    });

    static CameraRig AddFlight(Scene scene) => scene.Create("Flying camera").Add<CameraRig>(r =>
    {
        r.Enabled = false;
        r.LookAtOffset = new(0, 0, 10); // the camera is at the position that it follows, so it has to look at a point ahead
        r.BlendTime = BlendTime;
    });
}
