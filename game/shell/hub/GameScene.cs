namespace Streethaul.Shell;

/// <summary>The scenes' names.</summary>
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

/// <summary>Adds methods to <see cref="Helpers"/> that tell which scene is active.</summary>
public static class GameSceneHelpers
{
    extension(Helpers)
    {
        public static bool IsCurrentScene(GameScene scene) => Host.Current?.ActiveScene?.Name == Enum.GetName(scene);

        public static GameScene GetCurrentScene() =>
            Enum.TryParse<GameScene>(Host.Current?.ActiveScene?.Name, out var scene) && scene < GameScene.Count ? scene : GameScene.Unknown;
    }
}
