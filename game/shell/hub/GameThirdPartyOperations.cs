using System.Collections;

namespace Streethaul.Shell;

/// <summary>Notes at the start whether the host has an analytics service.</summary>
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
