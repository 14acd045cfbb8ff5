using System.Collections;

namespace Streethaul.Driving;

/// <summary>Calls back once its scene runs, some frames later if wanted.</summary>
public sealed class OnStartEvent : SceneComponent
{
    public int frameDelay;
    public event Action? OnStart;

    protected override void FirstFrame() => StartRoutine(Wait());

    IEnumerator Wait()
    {
        for (var frame = 0; frame < frameDelay; frame++)
            yield return null;
        OnStart?.Invoke();
    }
}
