namespace Streethaul.Sim.CrowdAnim;

// A custom animation is one that doesn't follow from the movement, such as sitting and talking. See AnimatorStateExtension.

/// <summary>Enabled while the pedestrian is in a custom animation.</summary>
public struct CustomAnimatorStateTag;

/// <summary>Enabled while its present skin shows the custom animation.</summary>
public struct HasCustomAnimationTag;

/// <summary>Enabled until the state that was asked for is shown.</summary>
public struct UpdateCustomAnimationTag;

/// <summary>Enabled while the custom animation waits for a skin.</summary>
public struct WaitForCustomAnimationTag;

/// <summary>Enabled when the custom animation is over, until a scene object's animator has left it.</summary>
public struct ExitCustomAnimationTag;
