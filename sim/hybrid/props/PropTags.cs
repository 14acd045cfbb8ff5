namespace Streethaul.Sim.Hybrid;

/// <summary>Enabled while a prop is broken. For a light post, also enabled on its frames, which hold the lamps.</summary>
public struct PropsDamagedTag;

public struct LightPropTag;
