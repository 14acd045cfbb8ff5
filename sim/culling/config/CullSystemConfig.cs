/*
 * Turns a CullConfig in metres into the values the cull jobs compare. From fills in the distances,
 * squares them so that comparing needs no square root, and adds limits for entities outside the
 * view if a camera method is used. CullDistances derives the preinit distances that a config
 * leaves at 0. CullSystemConfigReference carries the finished record as a component.
 */
namespace Streethaul.Sim.Culling;

/// <summary>The current cull distances in metres, and their squares, which the cull jobs compare.</summary>
public sealed record CullSystemConfig
{
    public bool HasCull { get; init; } = true;
    public bool IgnoreY { get; init; }
    public CullMethod CullMethod { get; init; }
    public float MaxDistance { get; init; } = 65;
    public float VisibleDistance { get; init; } = 26;
    public float PreinitDistance { get; init; } = 26 * CullDistances.PreinitFactor;
    /// <summary>
    /// The squares are stored, not computed from the metres, so setting MaxDistance alone leaves
    /// this one unchanged.
    /// </summary>
    public float MaxDistanceSQ { get; init; } = 65 * 65;
    public float VisibleDistanceSQ { get; init; } = 26 * 26;
    public float PreinitDistanceSQ { get; init; } = 26 * CullDistances.PreinitFactor * 26 * CullDistances.PreinitFactor;
    public float ThresholdSQ { get; init; } = 1;

    /// <summary>For the camera methods: how much is added to each side of the view, relative to the screen.</summary>
    public float ViewPortOffset { get; init; }
    public float BehindMaxDistanceSQ { get; init; }
    public float BehindVisibleDistanceSQ { get; init; }
    public float BehindPreinitDistanceSQ { get; init; }

    public bool Multiplayer => CullMethod is CullMethod.MultiplayerCalculateDistance or CullMethod.MultiplayerCameraView;

    public static CullSystemConfig From(CullConfig config)
    {
        var preinitDistance = CullDistances.Preinit(config.preinitDistance, config.visibleDistance, config.maxDistance);
        var result = new CullSystemConfig
        {
            HasCull = config.hasCull,
            IgnoreY = config.ignoreY,
            CullMethod = config.cullMethod,
            MaxDistance = config.maxDistance,
            VisibleDistance = config.visibleDistance,
            PreinitDistance = preinitDistance,
            MaxDistanceSQ = config.maxDistance * config.maxDistance,
            VisibleDistanceSQ = config.visibleDistance * config.visibleDistance,
            PreinitDistanceSQ = preinitDistance * preinitDistance,
            ThresholdSQ = config.threshold * config.threshold,
        };
        // For the other methods, or with culling off, ViewPortOffset and the Behind values stay 0.
        if (!config.hasCull || config.cullMethod is not (CullMethod.CameraView or CullMethod.MultiplayerCameraView))
            return result;
        // Without an override the visible distance is 0, so a maximum of 65 m and a preinit
        // distance of 33.8 m give 4225, 0 and 1142.44.
        var behind = config.overrideBehindCamera
            ? CullDistances.Behind(config.behindMaxDistance, config.behindVisibleDistance, config.behindPreinitDistance)
            : CullDistances.Behind(config.maxDistance, 0, preinitDistance);
        return result with
        {
            ViewPortOffset = config.viewPortSquareSize - 1,
            BehindMaxDistanceSQ = behind.MaxSQ,
            BehindVisibleDistanceSQ = behind.VisibleSQ,
            BehindPreinitDistanceSQ = behind.PreinitSQ,
        };
    }
}

public struct CullSystemConfigReference
{
    public CullSystemConfig Config;
}

/// <summary>Derives the distances that a config leaves out.</summary>
static class CullDistances
{
    internal const float PreinitFactor = 1.3f;

    /// <summary>
    /// With 0, a visible distance of 26 and a maximum of 65 give 33.8; a visible distance of 60
    /// gives 78, cut to 65. The maximum must not be negative, or Math.Clamp throws.
    /// </summary>
    internal static float Preinit(float preinitDistance, float visibleDistance, float maxDistance) =>
        preinitDistance != 0 ? preinitDistance : Math.Clamp(visibleDistance * PreinitFactor, 0, maxDistance);

    /// <summary>Squares the distances for entities outside the view.</summary>
    internal static (float MaxSQ, float VisibleSQ, float PreinitSQ) Behind(float maxDistance, float visibleDistance, float preinitDistance)
    {
        var maxSQ = maxDistance * maxDistance;
        var visibleSQ = visibleDistance * visibleDistance;
        var preinitSQ = preinitDistance * preinitDistance;
        // The factor is applied twice because it scales a squared distance: 26 m gives 676 * 1.69
        // = 1142.44, which a maximum of 30 m cuts to 900.
        return (maxSQ, visibleSQ, preinitSQ != 0 ? preinitSQ : Math.Clamp(visibleSQ * PreinitFactor * PreinitFactor, 0, maxSQ));
    }
}
