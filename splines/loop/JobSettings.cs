namespace Streethaul.Splines;

public enum JobState
{
    IDLE,

    /// <summary>A job was started and hasn't been completed yet.</summary>
    RUNTIME,
    EDITOR,
}

/// <summary>The part of the frame in which jobs are started or completed automatically.</summary>
public enum JobType
{
    UPDATE,
    LATE_UPDATE,
    DO_NOTHING,
}

public enum JobUpdateMode
{
    CHECK_FOR_CHANGES,

    /// <summary>Every object is bent again each time.</summary>
    ALWAYS_UPDATE,
}
