using Streethaul.Sim;

namespace Streethaul.Content;

/// <summary>How a visitor flies through a town: with keys, or with the sticks of a gamepad.</summary>
static class EyeFlight
{
    public const string Keys = "WASD  fly     Up  nose down, W dives     Down  nose up     Space  rise     Shift  fast",
        Buttons = "Left stick  fly     Right stick  look";

    /// <summary>Nobody needs a horizon that stands askew, so it doesn't roll.</summary>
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

    /// <summary>The keys of a desktop, and a right stick that looks round.</summary>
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

    /// <summary>Under the ground there is nothing to see but sky, and nobody finds back.</summary>
    sealed class StaysAboveGround : SceneComponent
    {
        const float Least = 1.5f; // metres

        /// <summary>Before a camera follows.</summary>
        public override int Order => -10;

        protected override void LateFrame()
        {
            if (Transform.Position.Y < Least)
                Transform.Position = Transform.Position with { Y = Least };
        }
    }
}
