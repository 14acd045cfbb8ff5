namespace Streethaul.Engine;

/// <summary>Whether this game may write a file of the player.</summary>
public enum FileState
{
    /// <summary>It isn't reserved, so every running game writes it.</summary>
    Shared,

    /// <summary>This game has reserved it, and is the only one that writes it.</summary>
    Ours,

    /// <summary>Another running game has it open, and writes it.</summary>
    OpenElsewhere,

    /// <summary>
    /// Nothing is written any more, because the file couldn't be read and its content would be lost, or because a newer object writes it.
    /// </summary>
    GivenUp,
}

/// <summary>Finds out which of several running games may write a file of the player.</summary>
sealed class FileClaim(Host host, FileNotices notices)
{
    public FileState State { get; private set; }

    /// <summary>Whether this game has taken the file over from another one that has ended, and the player doesn't know it yet.</summary>
    public bool IsNew { get; set; }

    public void GiveUp() => State = FileState.GivenUp;

    /// <param name="otherwise">What happens if another game has the file, as the end of a sentence. Null if this game waits for it.</param>
    /// <param name="isWaiting">Whether the player knows already that this game waits for the file.</param>
    public void Reserve(string lockPath, string? otherwise, bool isWaiting)
    {
        if (PlayerFiles.Of(host).Reserve(lockPath, isPatient: true))
            State = FileState.Ours;
        else if (isWaiting)
            State = FileState.OpenElsewhere;
        else if (otherwise is null)
            LeaveToOther();
        else
        {
            GiveUp();
            notices.Say($"Another game has {notices.Named} open, so {otherwise}.");
        }
    }

    void LeaveToOther()
    {
        State = FileState.OpenElsewhere;
        notices.Say($"Another game has {notices.Named} open, so changes here won't be kept until it ends.");
    }

    /// <summary>
    /// Has to be asked before each writing: another game may have ended, or a program that synchronises the folder has replaced the lock.
    /// </summary>
    public bool MayWrite(string lockPath)
    {
        var locks = PlayerFiles.Of(host);
        if (State is not (FileState.Ours or FileState.OpenElsewhere))
            return State == FileState.Shared;
        var wasOurs = State == FileState.Ours;
        if (wasOurs && locks.IsReserved(lockPath))
            return true;
        if (locks.Reserve(lockPath, isPatient: false))
        {
            IsNew = !wasOurs;
            State = FileState.Ours;
        }
        else if (host.HasQuit)
        {
            // There is no time to wait for the other game. Whichever of the two saves later keeps a copy of what it finds.
            return locks.WasReserved(lockPath);
        }
        else if (wasOurs)
            LeaveToOther();
        return State == FileState.Ours;
    }
}
