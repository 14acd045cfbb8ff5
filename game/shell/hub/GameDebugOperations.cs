namespace Streethaul.Shell;

public sealed class GameDebugOperations(Game game)
{
    public Game Instance => game;
}
