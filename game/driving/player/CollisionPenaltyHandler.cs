namespace Streethaul.Driving;

/// <summary>
/// Takes money off the active mission's reward when the truck hits something: more the faster it goes, up to a part of the
/// whole reward.
/// </summary>
public sealed class CollisionPenaltyHandler : SceneComponent
{
    public const float DEFAULT_MAX_TOTAL_PENALTY_PERCENTAGE = 0.25f;
    public const string PENALTY_DEBUG_MESSAGE_FORMAT = "Hit penalty: {0:F2}% (-{1}) | Total: {2}";

    /// <summary>Km/h from which a hit costs the whole share that the cargo allows.</summary>
    const float FullPenaltySpeed = 100;

    public PalloweCarController? carController;

    /// <summary>Km/h.</summary>
    public float minSpeedForPenalty = 5;

    /// <summary>Share of the reward that all hits together can cost.</summary>
    public float maxTotalPenaltyPercent = DEFAULT_MAX_TOTAL_PENALTY_PERCENTAGE;

    /// <summary>Seconds in which the same collider, or another one of its group, costs nothing more.</summary>
    public float colliderCooldown = 1;
    public int penaltyLayers = Layers.Everything;

    /// <summary>When each of them last cost something.</summary>
    public readonly Dictionary<Collider, double> recentCollisions = [];
    public float initialReward, cargoCollisionPenalty;
    public readonly List<Collider> collidersToRemove = [];

    /// <summary>
    /// When each <see cref="CollisionGroup"/> can cost something again: one graze
    /// touches many pieces of a railing, and would cost the most there is.
    /// </summary>
    readonly Dictionary<object, double> groupsFreeFrom = [];

    /// <summary>This hit's penalty and the mission's total after it.</summary>
    public event Action<float, float>? OnPenaltyApplied;

    /// <summary>The one that is switched on.</summary>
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
        if (IsRecent(other) || group is not null && groupsFreeFrom.TryGetValue(group.Key, out var free) && Host.Time.Now < free)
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
        // The truck rolls on among the houses while the screen fades.
        if (ActiveMission?.stats is not { } stats || MissionVisualizationManager.instance is { terminating: true })
            return;
        var share = cargoCollisionPenalty / 2 * (1 + Math.Clamp(speed / FullPenaltySpeed, 0, 1));
        var hit = MathF.Max(initialReward * share, 1);
        var most = initialReward * maxTotalPenaltyPercent;
        stats.cashRewardPenalty = (int)MathF.Round(stats.cashRewardPenalty + hit);
        stats.collisionCount++;
        if (stats.cashRewardPenalty > most)
            stats.cashRewardPenalty = (int)MathF.Round(most);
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
        foreach (var (group, free) in groupsFreeFrom)
            if (Host.Time.Now >= free)
                groupsFreeFrom.Remove(group);
    }
}
