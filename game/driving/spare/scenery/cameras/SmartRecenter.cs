namespace Streethaul.Driving;

/// <summary>Turns a camera rig smoothly back behind its target once the player has stopped turning it.</summary>
public sealed class SmartRecenter : SceneComponent
{
    const float Negligible = 0.01f;

    public CameraRig panTilt = null!;
    public Func<float> panInput = null!;

    /// <summary>Seconds without input before the rig begins to turn.</summary>
    public float recenterWait = 0.1f;

    /// <summary>Roughly how many seconds the rig takes to get back.</summary>
    public float recenterTime = 1.7f;

    float timeSinceInput, speed;

    protected override void LateFrame()
    {
        if (MathF.Abs(panInput()) > Negligible)
        {
            timeSinceInput = 0;
            speed = 0;
            return;
        }
        timeSinceInput += Host.Time.Delta;
        if (timeSinceInput >= recenterWait)
            TurnBack(ref panTilt.Orbit.X, Host.Time.Delta);
    }

    /// <summary>Moves the angle towards 0 like a critically damped spring, which doesn't overshoot.</summary>
    void TurnBack(ref float pan, float seconds)
    {
        var stiffness = 2 / MathF.Max(recenterTime, 1e-4f);
        var decay = MathF.Exp(-stiffness * seconds);
        var push = (speed + stiffness * pan) * seconds;
        pan = (pan + push) * decay;
        speed = (speed - stiffness * push) * decay;
        if (MathF.Abs(pan) < Negligible)
        {
            pan = 0;
            speed = 0;
        }
    }
}
