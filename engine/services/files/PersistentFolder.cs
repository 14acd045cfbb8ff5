namespace Streethaul.Engine;

/// <summary>The folder with the player's files. If a host has none, as in most tests, nothing is saved.</summary>
public sealed record PersistentFolder(string Path)
{
    /// <summary>False starts a new company that isn't saved. Settings and pictures are saved anyway.</summary>
    public bool KeepsCompany { get; init; } = true;

    /// <summary>The folder of the saved company, or null if it isn't saved.</summary>
    public string? CompanyPath => KeepsCompany ? Path : null;

    /// <summary>A sentence for the player about a file that couldn't be written.</summary>
    /// <param name="content">What the file holds, such as "Your roads".</param>
    public string ExplainFailure(string content, Exception error)
    {
        if (!CanBeWritten())
            return $"{content} could not be saved, because the game's folder can't be written.";
        return HeldFiles.IsHeld(error)
            ? $"{content} could not be saved, because the file is in use or write-protected."
            : $"{content} could not be saved: is the disk full?";
    }

    /// <summary>
    /// Whether files can be created there. They can't if the disk can only be read, for example, or if the folder belongs to another user.
    /// </summary>
    public bool CanBeWritten()
    {
        try
        {
            Directory.CreateDirectory(Path);
            using var check = new FileStream(
                System.IO.Path.Combine(Path, $"check{Environment.ProcessId}"),
                FileMode.Create,
                FileAccess.Write,
                FileShare.None,
                bufferSize: 1,
                FileOptions.DeleteOnClose);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
