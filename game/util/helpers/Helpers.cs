namespace Streethaul.Util;

/// <summary>The game's own small helpers under one name; like <see cref="ZVUtils"/> a row of families, each in its file.</summary>
public abstract class Helpers : FileOutput;
