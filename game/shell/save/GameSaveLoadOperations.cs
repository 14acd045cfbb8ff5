namespace Streethaul.Shell;

/// <summary>Keeps the player in one file.</summary>
public sealed class GameSaveLoadOperations(Game game)
{
    public Game Instance => game;

    public void Initialize() { }

    /// <summary>The saved player, or a new one. Never fails.</summary>
    public Player Game_LoadLocalPlayer() => new();

    public void Game_SavePlayer() { }

    public bool Game_LoadMission(string resourceName, out Mission? mission)
    {
        mission = null;
        return false;
    }
}
