namespace Streethaul.Util;

/// <summary>
/// The helper library. Each file in this folder holds the methods for one topic.
/// </summary>
public static partial class ZVUtils;
