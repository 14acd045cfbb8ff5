namespace Streethaul.Sim.Hybrid;

/// <summary>Enabled while a prop is broken. A light post shares it with all its lamp frames.</summary>
public struct PropsDamagedTag;

/// <summary>On the entity of a light post.</summary>
public struct LightPropTag;
