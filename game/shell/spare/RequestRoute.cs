using System.Collections;

namespace Streethaul.Shell;

/// <summary>Requests the route to the pickup point again. If there is none, the game returns to the garage.</summary>
public sealed class RequestRoute : PreSimulationBehavior
{
    public APICall_GetDirections routeFetcher = null!;

    public override void Run(Action onComplete) => StartRoutine(Get(onComplete));

    IEnumerator Get(Action onComplete)
    {
        var hasRoute = false;
        yield return routeFetcher.FetchRoute(() => hasRoute = true);
        if (hasRoute)
            onComplete();
        else
            NoDrive.ReturnToGarage(NoDrive.NoRoute);
    }
}
