using System.Collections;

namespace Streethaul.Shell;

/// <summary>Starts the analytics service, if the host has one.</summary>
public sealed class GameThirdPartyOperations(Game game)
{
    volatile bool analyticsInitialized;

    public bool AnalyticsInitialized => analyticsInitialized;

    public IEnumerator Initialize()
    {
        yield return null;
        InitializeAnalytics();
        yield return null;
    }

    public void InitializeAnalytics() => analyticsInitialized = game.Host.Service<IAnalytics>() is not null;
}
