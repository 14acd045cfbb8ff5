namespace Streethaul.Sim.Hybrid;

/// <summary>Enabled while a prop is broken. For a light post, it is also enabled on the frames of all lamps.</summary>
public struct PropsDamagedTag;

public struct LightPropTag;
