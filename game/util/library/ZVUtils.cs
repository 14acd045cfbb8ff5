namespace Streethaul.Util;

/// <summary>
/// The helper library under one name. Each family of helpers is a class in a file of its own, and every family adds itself by
/// inheriting the one before it: a new family joins at the end of the row.
/// </summary>
public abstract class ZVUtils : Diagnostics;
