using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Who goes first where the usual rules would keep all waiting, or wouldn't prevent that they meet: this car, or another one that it lets
/// pass. Written by <see cref="RightsToGo"/>.
/// </summary>
public struct RightToGoComponent
{
    /// <summary>The car itself, or the one that it lets pass. Null if only the usual rules hold.</summary>
    public Entity Goes;

    public RightToGoReason Reason;

    /// <summary>Simulation time at which this ends.</summary>
    public float Until;
    public Closeness Closeness;

    /// <summary>Whether the car creeps past people, and stops only for those whom it would touch.</summary>
    public bool PassesPeople;

    /// <summary>Whether the car needn't wait for another one, whatever the usual rules say.</summary>
    internal readonly bool IsBefore(in CarHashData other) =>
        Closeness == Closeness.UpToOthers
        || Closeness == Closeness.Touching && !other.HasState(State.IsGuest) && other.Speed < SpeedComponent.StandsBelow;
}

/// <summary>Why the usual rules don't say who goes first.</summary>
public enum RightToGoReason : byte
{
    None,

    /// <summary>
    /// Cars wait for each other in a ring. <see cref="OpenRings"/> chooses who goes, and <see cref="Standoff"/> who lets it pass.
    /// </summary>
    OpensRing,

    /// <summary>A long vehicle needs a part of the oncoming lane in a bend. See <see cref="WideBends"/>.</summary>
    NeedsWideBend,

    /// <summary>Two cars have hit each other, and would do so again. See <see cref="TrafficCollisionStateSystem"/>.</summary>
    HasHitCar,

    /// <summary>It drives round something that stands in its lane. See <see cref="PassStanding"/>.</summary>
    DrivesRound,
}

/// <summary>How close a car that goes first may come to other vehicles.</summary>
public enum Closeness : byte
{
    /// <summary>It keeps the usual distances.</summary>
    Usual = 0,

    /// <summary>It drives past others, since the ground ahead of it is free.</summary>
    UpToOthers = 1,

    /// <summary>
    /// It drives past cars that stand even if it touches them. It waits where the player's truck is or needs the ground, and follows those
    /// who drive on before it.
    /// </summary>
    Touching = 2,
}
