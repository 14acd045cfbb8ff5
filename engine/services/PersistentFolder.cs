namespace Streethaul.Engine;

/// <summary>Where this machine keeps the player's files. Without one (as in most tests) nothing is saved.</summary>
public sealed record PersistentFolder(string Path)
{
    /// <summary>False plays with a new company that is forgotten at the end. Settings and pictures are kept all the same.</summary>
    public bool KeepsCompany { get; init; } = true;

    /// <summary>Null when the company isn't kept.</summary>
    public string? CompanyPath => KeepsCompany ? Path : null;
}
