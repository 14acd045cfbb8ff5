namespace Streethaul.Engine;

/// <summary>The folder with the player's files. If a host has none, as in most tests, nothing is saved.</summary>
public sealed record PersistentFolder(string Path)
{
    /// <summary>False starts a new company that isn't saved. Settings and pictures are saved anyway.</summary>
    public bool KeepsCompany { get; init; } = true;

    /// <summary>The folder of the saved company, or null if it isn't saved.</summary>
    public string? CompanyPath => KeepsCompany ? Path : null;
}
