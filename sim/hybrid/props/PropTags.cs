namespace Streethaul.Sim.Hybrid;

/// <summary>Enabled while a prop is broken, on a light post also on all its lamp frames.</summary>
public struct PropsDamagedTag;

public struct LightPropTag;
