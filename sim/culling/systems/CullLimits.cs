/*
 * Brings three kinds of cull config into one form, so that CullingSystem can classify entities
 * with the same code. It picks the InView or Behind bands and passes StateAt a squared distance,
 * from which the threshold of a visible entity is already subtracted. StillChunks takes its
 * borders from the same limits.
 */
namespace Streethaul.Sim.Culling;

/// <summary>The squared distances at which the cull states end. A distance equal to a limit belongs to the farther state.</summary>
readonly record struct CullBands(float VisibleSQ, float PreinitSQ, float MaxSQ)
{
    /// <summary>NaN counts as culled.</summary>
    internal CullState StateAt(float distanceSQ) =>
        distanceSQ < VisibleSQ ? CullState.InViewOfCamera
        : distanceSQ < PreinitSQ ? CullState.PreInitInCamera
        : distanceSQ < MaxSQ ? CullState.CloseToCamera
        : CullState.Culled;

    /// <summary>
    /// No distance is below negative infinity, so StateAt goes on to MaxSQ. With limits of 100, 400
    /// and 900, a squared distance of 250 gives CloseToCamera instead of PreInitInCamera.
    /// </summary>
    internal CullBands WithoutPreinit() => this with { PreinitSQ = float.NegativeInfinity };
}

/// <summary>All settings that decide an entity's cull state.</summary>
readonly record struct CullLimits(bool IgnoreY, float ThresholdSQ, float ViewPortOffset, CullBands InView, CullBands Behind)
{
    internal static CullLimits Of(CullSystemConfig config) => new(config.IgnoreY, config.ThresholdSQ, config.ViewPortOffset,
        new CullBands(config.VisibleDistanceSQ, config.PreinitDistanceSQ, config.MaxDistanceSQ),
        new CullBands(config.BehindVisibleDistanceSQ, config.BehindPreinitDistanceSQ, config.BehindMaxDistanceSQ));

    /// <summary>
    /// Behind can stay empty, because StateOf reads it only in systems with the Camera trait.
    /// </summary>
    internal static CullLimits Of(in CullSharedConfig config) => new(config.IgnoreY, 0, 0,
        new CullBands(config.VisibleDistanceSQ, config.PreinitDistanceSQ, config.MaxDistanceSQ), default);

    internal static CullLimits Of(in CullCameraSharedConfig config) => new(config.IgnoreY, 0, config.ViewPortOffset,
        new CullBands(config.VisibleDistanceSQ, config.PreinitDistanceSQ, config.MaxDistanceSQ),
        new CullBands(config.BehindVisibleDistanceSQ, config.BehindPreinitDistanceSQ, config.BehindMaxDistanceSQ));

    internal CullLimits WithoutPreinit() => this with { InView = InView.WithoutPreinit(), Behind = Behind.WithoutPreinit() };
}
