namespace Streethaul.Shell;

/// <summary>Messages for the player about problems with the saved game.</summary>
public static class SaveNotices
{
    public const string
        InUse = "Your company is open in another game, so this one begins anew and won't be kept.",
        TakenOver = "Your company was opened in another game, so nothing more is kept here.",
        LeftAlone = "Your saved game can't be read, so this one begins anew and won't be kept.",
        NotKept = "Your progress won't be kept, because the game's folder can't be written.",
        NotSaved = "Your progress could not be saved: is the disk full?",
        Restored = "Your saved game was damaged, so you go on from its safe copy.",
        Missing = "Your saved game was missing, so you go on from its safe copy.",
        OtherVersion = "Your saved game was taken over from another version.",
        Unreadable = "Your saved game can't be read, so it was put aside for a new one.";
}
