namespace Streethaul.Engine;

/// <summary>Why a file is saved.</summary>
public enum SaveOccasion
{
    /// <summary>The player has done something that he would miss.</summary>
    Progress,

    /// <summary>The game lies behind other windows. Perhaps nobody has played since the last save.</summary>
    Pause,

    /// <summary>The game ends. Perhaps nobody has played since the last save, and there is no later attempt.</summary>
    End,
}

/// <summary>
/// Reads a file of the player from the disk, and saves it. Another running game, or another computer with the same synchronised folder, may
/// write the file at any time. So a save only replaces what this game has itself read or written there. Everything else is kept as a copy
/// first; if that fails, nothing is replaced.
/// </summary>
public interface IStoredFile
{
    /// <summary>
    /// What the player should know about the last reading; null if there was no problem. Each line is a sentence. One about a copy ends
    /// with the copy's name, by which the game sees that it needn't tell him of this copy again.
    /// </summary>
    string? Notice => null;

    /// <summary>Returns null if there is no file.</summary>
    byte[]? Read();

    /// <param name="copies">Gets the paths of all copies that were kept, also if the save fails after that.</param>
    void Save(byte[] bytes, SaveOccasion occasion, ICollection<string> copies);
}
