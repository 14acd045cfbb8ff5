namespace Streethaul.Driving;

/// <summary>
/// The listeners to the truck's speed. Each <see cref="Host"/> has its own, so that games in tests don't disturb each other.
/// </summary>
sealed class TruckSpeedEvents
{
    public PalloweCarController.OnTruckSpeedChanged? Periodical, Fast, Constant;

    public static TruckSpeedEvents Current => Of(Host.Current ?? throw new InvalidOperationException("No game is running."));

    public static TruckSpeedEvents Of(Host host) => host.ServiceOrNew<TruckSpeedEvents>();
}
