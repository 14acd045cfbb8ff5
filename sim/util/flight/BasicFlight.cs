namespace Streethaul.Sim;

/// <summary>
/// Lets the player fly freely. W and S move forward and back, space moves up; A and D turn, the arrow keys tilt, and shift is faster. A
/// gamepad's left stick also moves; the right one turns if the gamepad was used last.
/// </summary>
public class BasicFlight : SceneComponent
{
    // ---- metres a second ----

    public float moveSpeed = 10;
    public float boostSpeed = 20; // while shift is held

    // ---- degrees a second ----

    public float liftSpeed = 10; // up and down
    public float turnSpeed = 10; // left and right
    public float bankSpeed = 10; // about the direction of flight

    IMotionInput? input;

    public void Initialize(IMotionInput input) => this.input = input;

    protected override void EachFrame()
    {
        var seconds = Host.Time.Delta;
        var distance = (InputExtension.GetKey(Key.LeftShift) ? boostSpeed : moveSpeed) * seconds;
        MoveByKeys(distance);
        TurnByKeys(seconds);
        var wanted = input?.MovementInput ?? Vector3.Zero;
        Transform.Position += Transform.Forward * (distance * wanted.Z) + Transform.Right * (distance * wanted.X);
        if (Host.Input.IsOnSticks && input?.FireInput is { } aim && aim != Vector3.Zero)
            TurnByStick(aim * (turnSpeed * seconds));
    }

    void MoveByKeys(float distance)
    {
        Vector3 along = new(0, Held(Key.Space), Held(Key.W) - Held(Key.S));
        Transform.Position += Vector3.Transform(along * distance, Transform.Rotation);
    }

    void TurnByKeys(float seconds)
    {
        var turn = (Held(Key.D) - Held(Key.A)) * turnSpeed;
        var lift = (Held(Key.Up) - Held(Key.Down)) * liftSpeed;
        var bank = (Held(Key.Left) - Held(Key.Right)) * bankSpeed;
        Transform.Rotation =
            Quaternion.Normalize(Rotations.Yaw(turn * seconds) * Transform.Rotation * Rotations.Euler(lift * seconds, 0, bank * seconds));
    }

    /// <summary>Also removes the roll.</summary>
    void TurnByStick(Vector3 degrees)
    {
        var angles = VectorExtensions.EulerOf(Transform.Rotation * Rotations.Euler(-degrees.Z, degrees.X, 0));
        Transform.Rotation = Rotations.Euler(angles.X, angles.Y, 0);
    }

    static float Held(Key key) => InputExtension.GetKey(key) ? 1 : 0;
}
