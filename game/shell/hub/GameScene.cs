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
