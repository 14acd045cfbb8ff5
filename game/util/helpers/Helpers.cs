namespace Streethaul.Util;

/// <summary>The game's own small helper methods. Each file in this folder holds those for one topic.</summary>
public static partial class Helpers;
