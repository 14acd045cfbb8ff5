/*
 * Holds the cull distances that CullStateEntityAuthoring's baker attaches to single entities, in
 * one struct for plain distance and one with further limits outside the camera's view. Both take
 * ready squares from a CullSystemConfig and share one hash function.
 */
namespace Streethaul.Sim.Culling;

/// <summary>An entity's own cull distances, squared, in square metres. They replace the common ones.</summary>
public struct CullSharedConfig : IEquatable<CullSharedConfig>
{
    public bool IgnoreY;
    public float MaxDistanceSQ;
    public float VisibleDistanceSQ;
    public float PreinitDistanceSQ;

    public CullSharedConfig(CullSystemConfig config)
    {
        IgnoreY = config.IgnoreY;
        MaxDistanceSQ = config.MaxDistanceSQ;
        VisibleDistanceSQ = config.VisibleDistanceSQ;
        PreinitDistanceSQ = config.PreinitDistanceSQ;
    }

    // Configs with the same two distances count as equal, whatever their other values are.
    public readonly bool Equals(CullSharedConfig other) =>
        MaxDistanceSQ == other.MaxDistanceSQ && VisibleDistanceSQ == other.VisibleDistanceSQ;

    public override readonly bool Equals(object? obj) => obj is CullSharedConfig other && Equals(other);
    public override readonly int GetHashCode() => Hash(MaxDistanceSQ, VisibleDistanceSQ);

    /// <summary>
    /// Equal distances round alike, so equal configs get equal hashes. With 65 m and 26 m the
    /// squares 4225 and 676 give 4225 + 676 * 65536 = 44306561. Upper bits are lost: a visible
    /// distance of 256 m adds 65536 &lt;&lt; 16, which is 0, and that only causes more collisions.
    /// </summary>
    internal static int Hash(float maxDistanceSQ, float visibleDistanceSQ) =>
        unchecked((int)MathF.Round(maxDistanceSQ) + ((int)MathF.Round(visibleDistanceSQ) << 16));
}

/// <summary>Like <see cref="CullSharedConfig"/>, with other distances outside the camera's view.</summary>
public struct CullCameraSharedConfig : IEquatable<CullCameraSharedConfig>
{
    public bool IgnoreY;
    public float MaxDistanceSQ;
    public float VisibleDistanceSQ;
    public float PreinitDistanceSQ;
    public float ViewPortOffset;
    public float BehindMaxDistanceSQ;
    public float BehindVisibleDistanceSQ;
    public float BehindPreinitDistanceSQ;

    public readonly bool Equals(CullCameraSharedConfig other) =>
        MaxDistanceSQ == other.MaxDistanceSQ && VisibleDistanceSQ == other.VisibleDistanceSQ
        && BehindMaxDistanceSQ == other.BehindMaxDistanceSQ && BehindVisibleDistanceSQ == other.BehindVisibleDistanceSQ;
    public override readonly bool Equals(object? obj) => obj is CullCameraSharedConfig other && Equals(other);
    /// <summary>
    /// Configs that differ only in the distances outside the view collide here, and Equals then
    /// tells them apart.
    /// </summary>
    public override readonly int GetHashCode() => CullSharedConfig.Hash(MaxDistanceSQ, VisibleDistanceSQ);
}
