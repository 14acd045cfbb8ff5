namespace Streethaul.Shell;

/// <summary>Scenes by their names.</summary>
public enum GameScene
{
    Intro,

    /// <summary>The drive.</summary>
    Vaduv,
    Garage,
    GameTest,
    DummyScene,
    Unknown,
    RoutineTest,
    Count,
}

/// <summary>Lets <see cref="Helpers"/> tell which scene runs.</summary>
public static class GameSceneHelpers
{
    extension(Helpers)
    {
        public static bool IsCurrentScene(GameScene scene) => Host.Current?.ActiveScene?.Name == Enum.GetName(scene);

        public static GameScene GetCurrentScene() =>
            Enum.TryParse<GameScene>(Host.Current?.ActiveScene?.Name, out var scene) && scene < GameScene.Count ? scene : GameScene.Unknown;
    }
}
