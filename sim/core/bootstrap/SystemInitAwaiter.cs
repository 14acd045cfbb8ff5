using System.Collections;

namespace Streethaul.Sim;

/// <summary>Calls back as soon as the condition is false.</summary>
public sealed class SystemInitAwaiter(SceneComponent sender, Func<bool> waitForInitCallback, Action initializedCallback)
{
    public void StartInit() => sender.StartRoutine(Wait());

    IEnumerator Wait()
    {
        while (waitForInitCallback())
            yield return null;
        initializedCallback();
    }
}
