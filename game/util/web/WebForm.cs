namespace Streethaul.Util;

/// <summary>The fields of a form. Other than a plain map it is sent with the game's version and platform.</summary>
public sealed class WebForm : Dictionary<string, string>;
