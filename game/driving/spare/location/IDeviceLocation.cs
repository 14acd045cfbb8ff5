namespace Streethaul.Driving;

public enum DeviceLocationStatus
{
    Stopped,
    Initializing,
    Running,
    Failed,
}

public readonly record struct DevicePlace(float Latitude, float Longitude, float Altitude, float HorizontalAccuracy, double Timestamp);

/// <summary>Tells where this machine is. The host has this service only on machines that know their location.</summary>
public interface IDeviceLocation
{
    bool IsAllowed { get; }
    DeviceLocationStatus Status { get; }
    DevicePlace Last { get; }

    /// <summary>Calls <paramref name="granted"/> each time the player gives permission.</summary>
    void AskForPermission(Action granted);

    /// <param name="accuracy">Metres.</param>
    /// <param name="distance">Metres between two readings.</param>
    void Start(float accuracy, float distance);
    void Stop();
}
