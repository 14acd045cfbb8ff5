namespace Streethaul.Driving;

/// <summary>
/// Whoever hits several colliders of one group within a moment has hit one thing: a railing made of many pieces, or a vehicle
/// of several boxes.
/// </summary>
public sealed class CollisionGroup : SceneComponent
{
    public const string Railings = "Railings";

    /// <summary>Equal for all that belong together.</summary>
    public object Key = "";

    /// <summary>Seconds in which the group costs nothing more; null for as long as anything else.</summary>
    public float? Cooldown;
}
