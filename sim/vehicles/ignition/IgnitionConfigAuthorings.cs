namespace Streethaul.Sim.Vehicles;

public sealed class CarIgnitionConfigAuthoring : RuntimeConfigUpdater<CarIgnitionConfigReference, CarIgnitionConfig>
{
    /// <summary>All settings except the curves' samples, which are calculated from the curves below.</summary>
    public CarIgnitionConfig Config { get; set; } = new();
    public int curveBlobStepsCount = 200;

    /// <summary>The pitch in the last part of the ignition, which lasts from 0 to 1.</summary>
    public Curve pitchAnimationCurve = new();

    /// <summary>The volume in the last part of the ignition, which lasts from 0 to 1.</summary>
    public Curve volumeAnimationCurve = new();

    public override CarIgnitionConfigReference CreateConfig(CarIgnitionConfig blobRef) => new() { Config = blobRef };

    protected override CarIgnitionConfig CreateConfigBlob() => Config with
    {
        EngineStartedPitchCurve = BlobCurveUtils.GenerateCurveArray(pitchAnimationCurve, curveBlobStepsCount),
        EngineStartedVolumeCurve = BlobCurveUtils.GenerateCurveArray(volumeAnimationCurve, curveBlobStepsCount),
    };
}

public sealed class CarStoppingEngineConfigAuthoring : RuntimeConfigUpdater<CarStopEngineConfigReference, CarStopEngineConfig>
{
    public CarStopEngineConfig Config { get; set; } = new();

    public override CarStopEngineConfigReference CreateConfig(CarStopEngineConfig blobRef) => new() { Config = blobRef };
    protected override CarStopEngineConfig CreateConfigBlob() => Config;
}
