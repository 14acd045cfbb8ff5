namespace Streethaul.Shell;

/// <summary>Asks for the way to the pickup point afresh.</summary>
public sealed class RequestRoute : PreSimulationBehavior
{
    public APICall_GetDirections routeFetcher = null!;

    public override void Run(Action onComplete) => StartRoutine(routeFetcher.FetchRoute(onComplete));
}
