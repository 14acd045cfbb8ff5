namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// The values of <see cref="PedestrianSettingsConfig"/> that jobs need, in metres and seconds. A vector holds the least and greatest value.
/// </summary>
public sealed record PedestrianSettings
{
    public required Vector2 WalkingSpeed { get; init; }
    public required Vector2 RunningSpeed { get; init; }

    public required Vector2 AnimationSpeed { get; init; }
    public required float RotationSpeed { get; init; }
    public required float ColliderRadius { get; init; }

    /// <summary>0 in cities where pedestrians can't be hurt.</summary>
    public required int Health { get; init; }
    public required NpcNavigationType NavigationType { get; init; }
    public required NpcSkinType SkinType { get; init; }
    public required EntityType EntityType { get; init; }
    public required NpcRigType RigType { get; init; }
    public required bool HasRig { get; init; }
    public required bool LerpRotation { get; init; }
    public required bool LerpRotationInView { get; init; }

    /// <summary>Number of skins.</summary>
    public required int MaxSkinIndex { get; init; }

    /// <summary>Metres within which new pedestrians don't look like others. At 0 their looks are left to chance.</summary>
    public required float TwinDistance { get; init; }
    public required bool AlignYAxis { get; init; }
    public required float YAxisLerpSpeed { get; init; }

    public bool HasLegacySkin => RigType is NpcRigType.HybridLegacy or NpcRigType.HybridAndGPU or NpcRigType.HybridOnRequestAndGPU;
    public bool HasGPUSkin => RigType is >= NpcRigType.PureGPU and <= NpcRigType.HybridShapeGPU;
    public bool Physics => EntityType == EntityType.Physics;

    // The generator is passed by value, so all these methods draw the same number: a fast walker also runs fast and moves his legs to
    // match.
    public float GetRandomWalkingSpeed(XorShift random) => Between(WalkingSpeed, random);
    public float GetRandomRunningSpeed(XorShift random) => Between(RunningSpeed, random);
    public float GetRandomAnimationSpeed(XorShift random) => Between(AnimationSpeed, random);

    static float Between(Vector2 range, XorShift random) => range.X + random.NextFloat() * (range.Y - range.X);
}

public struct PedestrianSettingsReference
{
    public PedestrianSettings Config;
}
