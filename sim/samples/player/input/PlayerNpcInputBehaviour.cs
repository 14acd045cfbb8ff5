namespace Streethaul.Sim.Samples;

/// <summary>The input of the player's character. It is read once at the start of each frame.</summary>
public sealed class PlayerNpcInputBehaviour : SceneComponent, IMotionInput, IShootTargetProvider
{
    public IMotionInput input = new EmptyInput();
    public IShootTargetProvider targetProvider = new EmptyTargetProvider();

    /// <summary>Runs before the components that read the input.</summary>
    public override int Order => -10;

    public Vector3 MovementInput { get; private set; }
    public Vector3 FireInput { get; private set; }
    public bool HasTarget => targetProvider.HasTarget;

    public void Initialize(IMotionInput motionInput, IShootTargetProvider targetProvider)
    {
        input = motionInput;
        this.targetProvider = targetProvider;
    }

    public Vector3 GetTarget() => targetProvider.GetTarget();

    public bool GetShootDirection(Vector3 sourcePosition, out Vector3 shotDirection) =>
        targetProvider.GetShootDirection(sourcePosition, out shotDirection);

    protected override void EachFrame()
    {
        MovementInput = input.MovementInput;
        FireInput = input.FireInput;
    }
}
