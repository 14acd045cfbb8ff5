namespace Streethaul.Shell;

/// <summary>The machine's clock and browser, and pausing the game.</summary>
public sealed class GameSystemOperations(Game game)
{
    /// <summary>The time in UTC. The game measures with it how long it was closed, and a change of time zone mustn't count.</summary>
    public DateTime GetTime() => (game.Host.Service<TimeProvider>() ?? TimeProvider.System).GetUtcNow().UtcDateTime;

    public void PauseGame() => game.Host.Time.Scale = 0;
    public void UnpauseGame() => game.Host.Time.Scale = 1;

    public void OpenLink(string link) => game.Host.Service<IBrowser>()?.Open(link);
}

/// <summary>Opens web addresses outside the game.</summary>
public interface IBrowser
{
    void Open(string link);
}
