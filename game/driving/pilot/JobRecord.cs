using System.Numerics;

namespace Streethaul.Driving;

/// <summary>The result of a job that the game played by itself.</summary>
public sealed class JobRecord(Mission job, string city, bool isPrepared)
{
    /// <summary>Something that went wrong during the drive, and where.</summary>
    public readonly record struct Mishap(string What, Vector2d Place, Vector3 ScenePlace)
    {
        public override string ToString() => $"{What} at {Place.x:F6}, {Place.y:F6}";
    }

    public Mission Job { get; } = job;
    public string City { get; } = city;
    public bool IsPrepared { get; } = isPrepared;
    public List<Mishap> Mishaps { get; } = [];

    /// <summary>Real seconds behind the loading screen.</summary>
    public double LoadingSeconds;

    /// <summary>Seconds of game time spent driving.</summary>
    public double DriveSeconds;

    /// <summary>Memory in use when the result is shown, after a garbage collection.</summary>
    public double Megabytes;

    /// <summary>The largest amount of memory that the process has used so far.</summary>
    public double PeakMegabytes;
    public bool IsDelivered;
    public int Hits, RedLights, Level;

    public override string ToString() =>
        $"{(IsDelivered ? "delivered" : $"FAILED ({Job.lastTerminationTrigger})")}: {Job.Data?.nameIdentifier}, {Job.Data?.cargoType}, {City}, "
        + $"{(IsPrepared ? $"prepared route of {Job.allRouteTileIDs?.Length} tiles" : "streamed city")}, loading {LoadingSeconds:F1} s, "
        + $"{Job.totalDistance:F0} m in {DriveSeconds:F0} of {Job.Data?.secondsToComplete} s, {Hits} hits, {RedLights} red lights, level {Level}, "
        + $"{Megabytes:F0} MB in use, {PeakMegabytes:F0} MB at most";
}
