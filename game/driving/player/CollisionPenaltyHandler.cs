namespace Streethaul.Driving;

/// <summary>
/// Reduces the active mission's reward when the truck hits something. A faster hit costs more, and all hits together cost at most a
/// set share of the reward.
/// </summary>
public sealed class CollisionPenaltyHandler : SceneComponent
{
    public const float DEFAULT_MAX_TOTAL_PENALTY_PERCENTAGE = 0.25f;
    public const string PENALTY_DEBUG_MESSAGE_FORMAT = "Hit penalty: {0:F2}% (-{1}) | Total: {2}";

    /// <summary>Speed in km/h from which a hit costs the full share that the cargo allows.</summary>
    const float FullPenaltySpeed = 100;

    public PalloweCarController? carController;

    /// <summary>Km/h.</summary>
    public float minSpeedForPenalty = 5;

    /// <summary>Largest share of the reward that all hits together can cost.</summary>
    public float maxTotalPenaltyPercent = DEFAULT_MAX_TOTAL_PENALTY_PERCENTAGE;

    /// <summary>Seconds after a hit in which the same collider, or another one of its group, costs nothing more.</summary>
    public float colliderCooldown = 1;
    public int penaltyLayers = Layers.Everything;

    /// <summary>When each collider last caused a penalty.</summary>
    public readonly Dictionary<Collider, double> recentCollisions = [];
    public float initialReward, cargoCollisionPenalty;
    public readonly List<Collider> collidersToRemove = [];

    /// <summary>
    /// When each <see cref="CollisionGroup"/> can cause a penalty again. Without it, grazing a railing of many pieces would cost the
    /// maximum.
    /// </summary>
    readonly Dictionary<object, double> groupsFreeFrom = [];

    /// <summary>Reports this hit's penalty, and the mission's total penalty after it.</summary>
    public event Action<float, float>? OnPenaltyApplied;

    /// <summary>The handler that is enabled, if any.</summary>
    public static CollisionPenaltyHandler? Instance => Host.Current?.Service<CollisionPenaltyHandler>();

    static Mission? ActiveMission => Game.Instance.Player?.Missions.Mission_GetActive();

    protected override void TurnedOn()
    {
        Host.SetService(this);
        if (ActiveMission is not { } mission)
            return;
        initialReward = Game.Instance.Player.Missions.Mission_GetRewardValue(mission, eReward.Cash);
        cargoCollisionPenalty = mission.Data?.cargoCollisionPenaltyPercentage ?? 0;
    }

    protected override void TurnedOff()
    {
        if (Instance == this)
            Host.SetService<CollisionPenaltyHandler>(null);
    }

    protected override void CollisionBegan(Contact contact) => HandleCollision(contact);

    public void HandleCollision(Contact collision)
    {
        var other = collision.Other;
        if ((penaltyLayers & 1 << other.Object.Layer) == 0)
            return;
        var group = other.Object.Get<CollisionGroup>();
        if (IsRecent(other) || group is not null && groupsFreeFrom.TryGetValue(group.Key, out var freeFrom) && Host.Time.Now < freeFrom)
            return;
        var speed = MathF.Abs(carController?.currentSpeed ?? 0);
        if (speed < minSpeedForPenalty)
            return;
        ApplyPenalty(speed);
        recentCollisions[other] = Host.Time.Now;
        if (group is not null)
            groupsFreeFrom[group.Key] = Host.Time.Now + (group.Cooldown ?? colliderCooldown);
    }

    bool IsRecent(Collider hit) => recentCollisions.TryGetValue(hit, out var last) && Host.Time.Now - last < colliderCooldown;

    /// <param name="speed">Km/h.</param>
    public void ApplyPenalty(float speed)
    {
        // After the mission, and while the trailer is attached, the truck rolls on without the player. What it hits then costs nothing.
        if (ActiveMission?.stats is not { } stats
            || MissionVisualizationManager.instance is { terminating: true }
            || MissionVisualizationManager.IsAttachingTrailer)
            return;
        var share = cargoCollisionPenalty / 2 * (1 + Math.Clamp(speed / FullPenaltySpeed, 0, 1));
        var hit = MathF.Max(initialReward * share, 1);
        var maximum = initialReward * maxTotalPenaltyPercent;
        stats.cashRewardPenalty = (int)MathF.Round(stats.cashRewardPenalty + hit);
        stats.collisionCount++;
        if (stats.cashRewardPenalty > maximum)
            stats.cashRewardPenalty = (int)MathF.Round(maximum);
        OnPenaltyApplied?.Invoke(hit, stats.cashRewardPenalty);
    }

    protected override void LateFrame()
    {
        foreach (var (collider, last) in recentCollisions)
            if (Host.Time.Now - last > colliderCooldown)
                collidersToRemove.Add(collider);
        foreach (var collider in collidersToRemove)
            recentCollisions.Remove(collider);
        collidersToRemove.Clear();
        foreach (var (group, freeFrom) in groupsFreeFrom)
            if (Host.Time.Now >= freeFrom)
                groupsFreeFrom.Remove(group);
    }
}
