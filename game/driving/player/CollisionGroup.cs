namespace Streethaul.Driving;

/// <summary>
/// Marks colliders that count as one object, so that hitting several of them within a moment costs only one penalty. Examples are
/// a railing made of many pieces and a vehicle made of several boxes.
/// </summary>
public sealed class CollisionGroup : SceneComponent
{
    public const string Railings = "Railings";

    /// <summary>Equal for all colliders that belong together.</summary>
    public object Key = "";

    /// <summary>Seconds after a hit in which the group costs nothing more; null for the same time as for single colliders.</summary>
    public float? Cooldown;
}
