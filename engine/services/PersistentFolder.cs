namespace Streethaul.Engine;

/// <summary>Where this machine keeps the player's files. Without one (as in most tests) nothing is saved.</summary>
public sealed record PersistentFolder(string Path);
