namespace Streethaul.Engine;

/// <summary>Reads a file of the player from the disk, and writes it without destroying what others have written there meanwhile.</summary>
public interface IStoredFile
{
    /// <summary>Returns null if there is no file.</summary>
    byte[]? Read();

    /// <summary>
    /// Replaces the file. Another game, or another computer with the same synchronised folder, may have written it since this game has last
    /// read or written it. What they saved is then kept as a copy.
    /// </summary>
    /// <param name="isLast">Whether the game is ending, so that there is no later attempt.</param>
    /// <returns>The paths of such copies.</returns>
    IReadOnlyList<string> Write(byte[] bytes, bool isLast);
}
