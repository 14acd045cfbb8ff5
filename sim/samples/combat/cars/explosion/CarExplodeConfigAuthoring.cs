using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>
/// How cars explode. All pushes are those for a car of <see cref="sourceMass"/>; heavier ones get more, so that all fly alike.
/// </summary>
public sealed class CarExplodeConfigAuthoring : RuntimeConfigUpdater<CarExplodeConfigReference, CarExplodeConfig>
{
    // Newton seconds.
    public float initialYForce = 20000;
    public float initialForwardForce = 1000;

    /// <summary>Newton seconds for each metre a second at which the car moves.</summary>
    public float velocityMultiplier = 10;

    /// <summary>Where the push upwards acts, in metres before the car's middle.</summary>
    public float applyForceOffset = -1.6f;

    /// <summary>Kilograms.</summary>
    public float sourceMass = 2200;

    // Newton metre seconds about the car's own x axis: at once, and in each fixed step while the spin lasts.
    public bool applyAngularForce = true;
    public float initialAngularForce = 20000;
    public float constantAngularForce = 150;

    /// <summary>Seconds.</summary>
    public float applyAngularForceTime = 1;

    public SoundData? carExplodeSound;

    public override CarExplodeConfigReference CreateConfig(CarExplodeConfig blobRef) => new() { Config = blobRef };

    protected override CarExplodeConfig CreateConfigBlob() => new()
    {
        InitialYForce = initialYForce,
        InitialForwardForce = initialForwardForce,
        VelocityMultiplier = velocityMultiplier,
        ApplyForceOffset = applyForceOffset,
        SourceMass = sourceMass,
        ApplyAngularForce = applyAngularForce,
        InitialAngularForce = initialAngularForce,
        ConstantAngularForce = constantAngularForce,
        ApplyAngularForceTime = applyAngularForceTime,
        CarExplodeSoundId = carExplodeSound?.Id ?? -1,
    };
}

public sealed record CarExplodeConfig
{
    public float InitialYForce { get; init; }
    public float InitialForwardForce { get; init; }
    public float VelocityMultiplier { get; init; }
    public float ApplyForceOffset { get; init; }
    public float SourceMass { get; init; }
    public bool ApplyAngularForce { get; init; }
    public float ConstantAngularForce { get; init; }
    public float InitialAngularForce { get; init; }
    public float ApplyAngularForceTime { get; init; }

    /// <summary>-1 for none.</summary>
    public int CarExplodeSoundId { get; init; }
}

public struct CarExplodeConfigReference
{
    public CarExplodeConfig Config;
}
