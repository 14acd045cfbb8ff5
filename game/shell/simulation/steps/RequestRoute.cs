using System.Collections;

namespace Streethaul.Shell;

/// <summary>Asks for the way to the pickup point afresh. Without one it leads back to the garage.</summary>
public sealed class RequestRoute : PreSimulationBehavior
{
    public APICall_GetDirections routeFetcher = null!;

    public override void Run(Action onComplete) => StartRoutine(Get(onComplete));

    IEnumerator Get(Action onComplete)
    {
        var isThere = false;
        yield return routeFetcher.FetchRoute(() => isThere = true);
        if (isThere)
            onComplete();
        else
            NoDrive.GoBack(NoDrive.NoRoute);
    }
}
