namespace Streethaul.Sim;

/// <summary>
/// Flies freely. W and S move it along its nose and space lifts it; A and D turn it, the arrows tilt it, and shift
/// makes it faster. The sticks of its input move it too, and turn it for a player who has nothing else.
/// </summary>
public class BasicFlight : SceneComponent
{
    /// <summary>Metres a second.</summary>
    public float moveSpeed = 10, boostSpeed = 20;

    /// <summary>Degrees a second: nose up and down, left and right, and the roll.</summary>
    public float liftSpeed = 10, turnSpeed = 10, bankSpeed = 10;

    IMotionInput? input;

    public void Initialize(IMotionInput input) => this.input = input;

    protected override void EachFrame()
    {
        float seconds = Host.Time.Delta;
        float way = (InputExtension.GetKey(Key.LeftShift) ? boostSpeed : moveSpeed) * seconds;
        MoveByKeys(way);
        TurnByKeys(seconds);
        Vector3 wanted = input?.MovementInput ?? Vector3.Zero;
        Transform.Position += Transform.Forward * (way * wanted.Z) + Transform.Right * (way * wanted.X);
        if (Host.Input.IsOnSticks && input?.FireInput is { } aim && aim != Vector3.Zero)
            TurnByStick(aim * (turnSpeed * seconds));
    }

    void MoveByKeys(float way)
    {
        Vector3 along = new(0, Held(Key.Space), Held(Key.W) - Held(Key.S));
        Transform.Position += Vector3.Transform(along * way, Transform.Rotation);
    }

    void TurnByKeys(float seconds)
    {
        float turn = (Held(Key.D) - Held(Key.A)) * turnSpeed;
        float lift = (Held(Key.Up) - Held(Key.Down)) * liftSpeed;
        float bank = (Held(Key.Left) - Held(Key.Right)) * bankSpeed;
        Transform.Rotation =
            Quaternion.Normalize(Rotations.Yaw(turn * seconds) * Transform.Rotation * Rotations.Euler(lift * seconds, 0, bank * seconds));
    }

    /// <summary>Also takes the roll out.</summary>
    void TurnByStick(Vector3 degrees)
    {
        Vector3 angles = VectorExtensions.EulerOf(Transform.Rotation * Rotations.Euler(-degrees.Z, degrees.X, 0));
        Transform.Rotation = Rotations.Euler(angles.X, angles.Y, 0);
    }

    static float Held(Key key) => InputExtension.GetKey(key) ? 1 : 0;
}
