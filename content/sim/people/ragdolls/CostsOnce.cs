namespace Streethaul.Content;

/// <summary>
/// Makes the player pay only once for knocking a person down, no matter how many limbs the truck touches within half a minute.
/// </summary>
sealed class CostsOnce : SceneComponent
{
    const float FallCooldown = 30; // seconds

    CollisionGroup[] limbs = [];

    public static void Add(SceneObject body)
    {
        foreach (var limb in body.GetInChildren<Collider>(includeInactive: true).ToArray())
            limb.Object.Add<CollisionGroup>(g => g.Cooldown = FallCooldown);
        body.Add<CostsOnce>();
    }

    protected override void Wake() => limbs = [.. Object.GetInChildren<CollisionGroup>()];

    /// <summary>Called when the ragdoll leaves its pool. A new key makes this fall a new collision.</summary>
    protected override void TurnedOn()
    {
        var fall = new object();
        foreach (var limb in limbs)
            limb.Key = fall;
    }
}
