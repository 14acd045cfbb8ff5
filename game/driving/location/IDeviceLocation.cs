namespace Streethaul.Driving;

public enum DeviceLocationStatus
{
    Stopped,
    Initializing,
    Running,
    Failed,
}

public readonly record struct DevicePlace(float Latitude, float Longitude, float Altitude, float HorizontalAccuracy, double Timestamp);

/// <summary>The machine's own idea of where it is; a service of the host on machines that have one.</summary>
public interface IDeviceLocation
{
    bool IsAllowed { get; }
    DeviceLocationStatus Status { get; }
    DevicePlace Last { get; }

    /// <summary>Calls back once for each permission that the player gives.</summary>
    void AskForPermission(Action granted);

    /// <param name="accuracy">Metres.</param>
    /// <param name="distance">Metres between two readings.</param>
    void Start(float accuracy, float distance);
    void Stop();
}
