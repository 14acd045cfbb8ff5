namespace Streethaul.Sim.CrowdAnim;

// Where a crowd skin is in its clips. Nothing is computed for a bone: the pose is looked up from these when the entity is drawn.

/// <summary>Seconds into the clip; -1 follows the world's time.</summary>
public struct ShaderPlaybackTime { public float Value; }

public struct ShaderFrameCount { public float Value; }

/// <summary>Where the clip begins in the animation texture: column, then texels down from its top.</summary>
public struct ShaderFrameOffset { public Vector2 Value; }

/// <summary>Frames a second.</summary>
public struct ShaderFrameStepInv { public float Value; }

/// <summary>Seconds. 0 before the first clip: then nothing is drawn.</summary>
public struct ShaderClipLength { public float Value; }

/// <summary>Added to the world's time.</summary>
public struct ShaderTimeOffset { public float Value; }

public struct ShaderAnimSpeed { public float Value; }

// The clip towards which a blend goes. Its offset is (-1, -1) while there is none.

public struct ShaderTargetPlaybackTime { public float Value; }

/// <summary>The share of the target clip grows over the last so many seconds of the current one.</summary>
public struct ShaderTransitionTime { public float Value; }

public struct ShaderTargetFrameStepInvData { public float Value; }
public struct ShaderTargetFrameOffsetData { public Vector2 Value; }
