using Streethaul.Sim;

namespace Streethaul.Content;

/// <summary>Lets the player fly through a town, with keys or with the sticks of a gamepad.</summary>
static class CameraFlight
{
    public const string Keys = "WASD  fly     Up  nose down, W dives     Down  nose up     Space  rise     Shift  fast",
        Buttons = "Left stick  fly     Right stick  look";

    /// <summary>Lets an object fly. It can't roll, so the horizon always stays level.</summary>
    public static BasicFlight AddTo(SceneObject o)
    {
        o.Add<StaysAboveGround>();
        return o.Add<BasicFlight>(f =>
        {
            f.moveSpeed = 15;
            f.boostSpeed = 45;
            f.turnSpeed = f.liftSpeed = 60;
            f.bankSpeed = 0;
        });
    }

    /// <summary>The keys of a desktop. In addition, the right stick of a gamepad turns the camera.</summary>
    public sealed class Input(Camera camera) : PcMotionInput(camera)
    {
        static readonly InputSource aside = new AxisSource(GamepadAxis.RightX), up = new AxisSource(GamepadAxis.RightY);

        public override Vector3 FireInput
        {
            get
            {
                var input = mainCamera.Object.Scene.Host.Input;
                return new(aside.Read(input), 0, up.Read(input));
            }
        }
    }

    /// <summary>Keeps the camera above the ground: below it only the sky could be seen.</summary>
    sealed class StaysAboveGround : SceneComponent
    {
        const float MinHeight = 1.5f; // metres

        /// <summary>Runs before a camera follows this object.</summary>
        public override int Order => -10;

        protected override void LateFrame()
        {
            if (Transform.Position.Y < MinHeight)
                Transform.Position = Transform.Position with { Y = MinHeight };
        }
    }
}
