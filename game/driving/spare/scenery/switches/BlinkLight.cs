using System.Collections;

namespace Streethaul.Driving;

/// <summary>Shows and hides the object's child "Halo" in turns.</summary>
public sealed class BlinkLight : SceneComponent
{
    /// <summary>Seconds for which the child stays shown, and then hidden.</summary>
    public float blinkDuration = 2;

    protected override void FirstFrame() => StartRoutine(Blink());

    IEnumerator Blink()
    {
        while (Object.Child("Halo") is { } halo)
        {
            halo.SetActive(!halo.IsActive);
            yield return new WaitSeconds(blinkDuration);
        }
    }
}
