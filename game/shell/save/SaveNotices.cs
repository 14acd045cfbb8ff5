namespace Streethaul.Shell;

/// <summary>Messages for the player about problems with the saved game.</summary>
public static class SaveNotices
{
    public const string
        NotKept = "Your progress won't be kept, because the game's folder can't be written.",
        Held = "Your saved game can't be opened now, so you go on from its safe copy.",
        Restored = "Your saved game was damaged, so you go on from its safe copy.",
        Missing = "Your saved game was missing, so you go on from its safe copy.",
        OtherVersion = "Your saved game was taken over from another version.",
        Unreadable = "Your saved game can't be read, so it was put aside for a new one.";
}
