namespace Streethaul.Sim.CrowdAnim;

/// <summary>Enabled while somebody wears a skin of either kind.</summary>
public struct HasSkinTag;

/// <summary>Enabled while somebody is drawn with the crowd's baked animation.</summary>
public struct GPUSkinTag;

/// <summary>The skin stays on out of the camera's view.</summary>
public struct DisableUnloadSkinTag;

/// <summary>Enabled while something else than the usual loaders dresses somebody.</summary>
public struct CustomSkinTag;

// Animations that don't follow from how somebody moves: talking, sitting.

/// <summary>Enabled while such an animation holds.</summary>
public struct CustomAnimatorStateTag;
public struct HasCustomAnimationTag;

/// <summary>Enabled when another one is to be shown.</summary>
public struct UpdateCustomAnimationTag;
public struct WaitForCustomAnimationTag;

/// <summary>Enabled when it has ended.</summary>
public struct ExitCustomAnimationTag;
