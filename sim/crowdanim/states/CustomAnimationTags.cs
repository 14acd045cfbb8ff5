namespace Streethaul.Sim.CrowdAnim;

// A custom animation doesn't follow from the movement: sitting and talking, for example. See AnimatorStateExtension.

/// <summary>Enabled while the pedestrian is in a custom animation.</summary>
public struct CustomAnimatorStateTag;

/// <summary>Enabled while the pedestrian's present skin shows the custom animation.</summary>
public struct HasCustomAnimationTag;

/// <summary>Enabled until the requested animation is shown.</summary>
public struct UpdateCustomAnimationTag;

/// <summary>Enabled while the custom animation waits for a skin.</summary>
public struct WaitForCustomAnimationTag;

/// <summary>Enabled when the custom animation is over, until the scene object's animator has ended it.</summary>
public struct ExitCustomAnimationTag;
