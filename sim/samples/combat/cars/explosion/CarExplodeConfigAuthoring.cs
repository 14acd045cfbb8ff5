using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>
/// How cars explode. All impulses are given for a car of <see cref="sourceMass"/>; they grow with a car's mass, so all cars fly alike.
/// </summary>
public sealed class CarExplodeConfigAuthoring : RuntimeConfigUpdater<CarExplodeConfigReference, CarExplodeConfig>
{
    // Impulses in newton seconds.
    public float initialYForce = 20000;
    public float initialForwardForce = 1000;

    /// <summary>Impulse in the direction of travel, in newton seconds for each metre per second of the car's speed.</summary>
    public float velocityMultiplier = 10;

    /// <summary>Where the upward impulse acts, in metres in front of the car's centre. Negative values lie behind it.</summary>
    public float applyForceOffset = -1.6f;

    /// <summary>Kilograms.</summary>
    public float sourceMass = 2200;

    // Angular impulses about the car's own x axis, in newton metre seconds: one at the start, and one in each fixed step while the spin
    // lasts.
    public bool applyAngularForce = true;
    public float initialAngularForce = 20000;
    public float constantAngularForce = 150;

    /// <summary>How long the spin lasts, in seconds.</summary>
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

    /// <summary>-1 for no sound.</summary>
    public int CarExplodeSoundId { get; init; }
}

public struct CarExplodeConfigReference
{
    public CarExplodeConfig Config;
}
