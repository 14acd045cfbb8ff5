namespace Streethaul.Engine;

/// <summary>How an object casts shadows.</summary>
public enum ShadowCastingMode
{
    Off,
    On,

    /// <summary>Surfaces that face away from the sun cast shadows too, such as the back of an open sheet.</summary>
    TwoSided,

    /// <summary>The object itself is invisible.</summary>
    ShadowsOnly
}
