namespace Streethaul.Util;

/// <summary>The fields of a form. Unlike a plain dictionary, they are sent together with the game's version and platform.</summary>
public sealed class WebForm : Dictionary<string, string>;
