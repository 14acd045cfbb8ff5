using System.Collections;

namespace Streethaul.Driving;

/// <summary>Raises an event when its scene begins to run, or a number of frames later.</summary>
public sealed class OnStartEvent : SceneComponent
{
    public int frameDelay;
    public event Action? OnStart;

    protected override void FirstFrame() => StartRoutine(Wait());

    IEnumerator Wait()
    {
        // The first wait already ends later in the frame in which it began.
        if (frameDelay > 0)
            yield return null;
        for (var frame = 0; frame < frameDelay; frame++)
            yield return null;
        OnStart?.Invoke();
    }
}
