namespace Streethaul.Splines;

public enum JobState
{
    IDLE,

    /// <summary>A batch was started and not completed yet.</summary>
    RUNTIME,
    EDITOR,
}

/// <summary>The part of a frame in which something is done by itself.</summary>
public enum JobType
{
    UPDATE,
    LATE_UPDATE,
    DO_NOTHING,
}

public enum JobUpdateMode
{
    CHECK_FOR_CHANGES,

    /// <summary>Every object is bent anew in every run.</summary>
    ALWAYS_UPDATE,
}
