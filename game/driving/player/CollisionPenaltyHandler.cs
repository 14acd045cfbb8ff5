namespace Streethaul.Driving;

/// <summary>Takes money off the active mission's reward when the truck hits something.</summary>
public sealed class CollisionPenaltyHandler : SceneComponent
{
    /// <summary>This hit's penalty and the mission's total after it.</summary>
    public event Action<float, float>? OnPenaltyApplied;

    /// <summary>The one that is switched on.</summary>
    public static CollisionPenaltyHandler? Instance => Host.Current?.Service<CollisionPenaltyHandler>();

    protected override void TurnedOn() => Host.SetService(this);
    protected override void TurnedOff() => Host.SetService<CollisionPenaltyHandler>(null);

    void Report(float penalty, float total) => OnPenaltyApplied?.Invoke(penalty, total);
}
