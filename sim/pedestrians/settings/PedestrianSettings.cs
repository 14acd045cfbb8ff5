namespace Streethaul.Sim.Pedestrians;

/// <summary>The values of <see cref="PedestrianSettingsConfig"/> that jobs need. A vector holds the least and greatest value.</summary>
public sealed record PedestrianSettings
{
    // Metres a second.
    public Vector2 WalkingSpeed { get; init; } = new(1.3f, 1.5f);
    public Vector2 RunningSpeed { get; init; } = new(2.8f, 3.2f);

    public Vector2 AnimationSpeed { get; init; } = new(0.8f, 1.2f);
    public float RotationSpeed { get; init; } = 4;
    public float ColliderRadius { get; init; } = 0.3f;

    /// <summary>0 in cities where pedestrians can't be hurt.</summary>
    public int Health { get; init; } = 1;
    public NpcNavigationType NavigationType { get; init; }
    public NpcSkinType SkinType { get; init; }
    public EntityType EntityType { get; init; }
    public NpcRigType RigType { get; init; }
    public bool HasRig { get; init; } = true;
    public bool LerpRotation { get; init; } = true;
    public bool LerpRotationInView { get; init; } = true;

    /// <summary>Number of skins.</summary>
    public int MaxSkinIndex { get; init; }

    /// <summary>Metres within which new pedestrians don't look like others. At 0 their looks are left to chance.</summary>
    public float TwinDistance { get; init; }
    public bool AlignYAxis { get; init; }
    public float YAxisLerpSpeed { get; init; } = 1;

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
