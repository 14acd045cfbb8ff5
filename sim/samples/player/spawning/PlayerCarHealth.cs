namespace Streethaul.Sim.Samples;

/// <summary>The player's car goes back to its pool when it has had enough.</summary>
public sealed class PlayerCarHealth : HealthBaseWithDelay
{
    protected override void Death() => ObjectPoolHelper.ReturnToPool(Object);
}
