namespace Streethaul.Content;

/// <summary>Whoever knocks somebody down pays once for it, however many limbs he touches and for however long.</summary>
sealed class CostsOnce : SceneComponent
{
    const float LongestFall = 30; // seconds

    CollisionGroup[] limbs = [];

    public static void Add(SceneObject body)
    {
        foreach (var limb in body.GetInChildren<Collider>(includeInactive: true).ToArray())
            limb.Object.Add<CollisionGroup>(g => g.Cooldown = LongestFall);
        body.Add<CostsOnce>();
    }

    protected override void Wake() => limbs = [.. Object.GetInChildren<CollisionGroup>()];

    /// <summary>The body comes from its pool, and the next fall is somebody else's.</summary>
    protected override void TurnedOn()
    {
        var fall = new object();
        foreach (var limb in limbs)
            limb.Key = fall;
    }
}
