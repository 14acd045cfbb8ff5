namespace Streethaul.Sim.CrowdAnim;

// Playback state of a crowd skin. When the entity is drawn, its pose is looked up from these values; no bones are computed.

/// <summary>Seconds into the clip; -1 to follow the world time.</summary>
public struct ShaderPlaybackTime { public float Value; }

public struct ShaderFrameCount { public float Value; }

/// <summary>Where the clip begins in the animation texture: the column, and the number of texels below the texture's top.</summary>
public struct ShaderFrameOffset { public Vector2 Value; }

/// <summary>Frames a second.</summary>
public struct ShaderFrameStepInv { public float Value; }

/// <summary>Seconds; 0 before the first clip, when nothing is drawn.</summary>
public struct ShaderClipLength { public float Value; }

/// <summary>Seconds added to the world time.</summary>
public struct ShaderTimeOffset { public float Value; }

public struct ShaderAnimSpeed { public float Value; }

// The target clip of a blend. Its frame offset is (-1, -1) if there is none.

public struct ShaderTargetPlaybackTime { public float Value; }

/// <summary>Number of seconds before the end of the present clip over which the target clip is blended in.</summary>
public struct ShaderTransitionTime { public float Value; }

public struct ShaderTargetFrameStepInvData { public float Value; }
public struct ShaderTargetFrameOffsetData { public Vector2 Value; }
