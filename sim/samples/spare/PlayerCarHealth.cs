namespace Streethaul.Sim.Samples;

/// <summary>Returns the player's car to its pool when it has no health left.</summary>
public sealed class PlayerCarHealth : HealthBaseWithDelay
{
    protected override void Death() => ObjectPoolHelper.ReturnToPool(Object);
}
