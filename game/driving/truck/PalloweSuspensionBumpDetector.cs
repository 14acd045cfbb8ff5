namespace Streethaul.Driving;

/// <summary>Sits on a wheel's object and plays a sound when the wheel is hit hard.</summary>
public sealed class PalloweSuspensionBumpDetector : SceneComponent
{
    /// <summary>Force on the wheel in newtons above which the sound is played.</summary>
    public float bumpForceThreshold = 12000;

    /// <summary>The least time between two sounds, in seconds.</summary>
    public float cooldownTime = 0.1f;
    public double nextPlayTime;
    public SuspensionWheel? wheelCollider;
    public AudioSource? bumpSound;

    protected override void FirstFrame()
    {
        wheelCollider = Get<SuspensionWheel>();
        bumpSound = Get<AudioSource>();
    }

    protected override void EachFrame()
    {
        if (wheelCollider is not { IsGrounded: true } || wheelCollider.Contact.Force <= bumpForceThreshold || Host.Time.Now < nextPlayTime)
            return;
        bumpSound?.Play();
        nextPlayTime = Host.Time.Now + cooldownTime;
    }
}
