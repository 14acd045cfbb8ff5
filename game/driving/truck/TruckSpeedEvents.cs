namespace Streethaul.Driving;

/// <summary>The listeners to the speed of this game's truck.</summary>
sealed class TruckSpeedEvents
{
    public PalloweCarController.OnTruckSpeedChanged? Periodical, Fast, Constant;

    public static TruckSpeedEvents Current => Of(Host.Current ?? throw new InvalidOperationException("No game is running."));

    public static TruckSpeedEvents Of(Host host) => host.ServiceOrNew<TruckSpeedEvents>();
}
