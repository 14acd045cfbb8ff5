using Streethaul.Sim;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>
/// Adds a camera that flies through a sample. The player can use keys, a gamepad or a touch screen, and switch between them.
/// </summary>
static class FreeFlight
{
    static readonly Template flight = new("Flight", static o => CameraFlight.AddTo(o));

    /// <summary>Adds the flight. It starts at the camera's current position.</summary>
    public static void Add(Camera camera)
    {
        var eye = camera.Object;
        var trail = eye.Add<SimpleFollowCamera>(f => f._camera = camera);
        var input = TouchControls.Add(eye.Scene, eye.Transform);
        var initializer = eye.Add<FreeCameraInitializer>(i =>
        {
            i.mainCamera = camera;
            i.followCamera = trail;
            i.basicFlightTemplate = flight;
            i.inputManager = input;
        });
        eye.Add<FollowsLastDevice>(t =>
        {
            t.Initializer = initializer;
            t.Input = input;
        });
    }

    sealed class FollowsLastDevice : SceneComponent
    {
        public FreeCameraInitializer Initializer = null!;
        public InputManager Input = null!;
        BasicFlight flying = null!;
        bool wasOnSticks;

        protected override void FirstFrame() => flying = Initializer.followCamera.Follow!.Object.Get<BasicFlight>()!;

        protected override void EachFrame()
        {
            if (wasOnSticks == Host.Input.IsOnSticks)
                return;
            wasOnSticks = !wasOnSticks;
            Input.SwitchEnabledState(wasOnSticks);
            flying.Initialize(Initializer.GetInput());
        }
    }
}
