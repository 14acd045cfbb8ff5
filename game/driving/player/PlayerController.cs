namespace Streethaul.Driving;

/// <summary>Owns the player's behaviours and switches them as the simulation asks.</summary>
public sealed class PlayerController : SceneComponent
{
    public SceneObject[] playerRequiredSceneObjects = [];

    /// <summary>In the order in which they are switched and searched.</summary>
    public PlayerBehavior[] _playerBehaviors = [];

    /// <summary>Every behaviour is switched, also those left off: some prepare themselves on their first call.</summary>
    public void Initialize(IReadOnlyList<ePlayerBehaviors> behaviors)
    {
        foreach (var required in playerRequiredSceneObjects)
            required.SetActive(true);
        foreach (var behavior in _playerBehaviors)
            behavior.Toggle(behaviors.Contains(behavior.playerBehavior));
    }

    /// <summary>The first of that kind; none when it is of another class.</summary>
    public T? GetPlayerBehavior<T>(ePlayerBehaviors behaviorType) where T : PlayerBehavior =>
        Array.Find(_playerBehaviors, b => b.playerBehavior == behaviorType) as T;
}
