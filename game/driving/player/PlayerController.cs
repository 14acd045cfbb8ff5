namespace Streethaul.Driving;

/// <summary>Holds the player's behaviours and turns on those that the simulation asks for.</summary>
public sealed class PlayerController : SceneComponent
{
    public SceneObject[] playerRequiredSceneObjects = [];

    /// <summary>Toggled and searched in this order.</summary>
    public PlayerBehavior[] _playerBehaviors = [];

    /// <summary>Toggles every behaviour, also those that stay off, because some prepare themselves in their first call.</summary>
    public void Initialize(IReadOnlyList<ePlayerBehaviors> behaviors)
    {
        foreach (var required in playerRequiredSceneObjects)
            required.SetActive(true);
        foreach (var behavior in _playerBehaviors)
            behavior.Toggle(behaviors.Contains(behavior.playerBehavior));
    }

    /// <summary>
    /// Returns the first behaviour of this kind. Null if there is none, or if it isn't of the class <typeparamref name="T"/>.
    /// </summary>
    public T? GetPlayerBehavior<T>(ePlayerBehaviors behaviorType) where T : PlayerBehavior =>
        Array.Find(_playerBehaviors, b => b.playerBehavior == behaviorType) as T;
}
