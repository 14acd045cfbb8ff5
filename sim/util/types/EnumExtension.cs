namespace Streethaul.Sim;

/// <summary>Operations on flag enumerations. Jobs use <see cref="KelvoEnumExtension"/>, which doesn't allocate.</summary>
public static class EnumExtension
{
    public static bool IsFlagSet<T>(this T value, T flag) where T : unmanaged, Enum => Checked<T>() && value.HasFlagUnsafe(flag);

    public static T SetFlags<T>(this T value, T flags, bool on = true) where T : unmanaged, Enum
    {
        Checked<T>();
        return on ? value.AddFlag(flags) : value.RemoveFlag(flags);
    }

    public static T ClearFlags<T>(this T value, T flags) where T : unmanaged, Enum => value.SetFlags(flags, on: false);

    public static T[] GetAllFlags<T>() where T : unmanaged, Enum => Checked<T>() ? Enum.GetValues<T>() : [];

    /// <summary>The declared values that share a bit with this one, including those that combine several flags.</summary>
    public static IEnumerable<T> GetFlags<T>(this T value) where T : unmanaged, Enum
    {
        foreach (var flag in GetAllFlags<T>())
            if (value.HasFlagUnsafe(flag))
                yield return flag;
    }

    /// <summary>The declared values whose bits are all set in this one, including 0.</summary>
    public static IEnumerable<T> GetUniqueFlags<T>(this T flags) where T : unmanaged, Enum
    {
        foreach (var flag in Enum.GetValues<T>())
            if (flags.HasFlag(flag))
                yield return flag;
    }

    static bool Checked<T>() where T : unmanaged, Enum => typeof(T).IsDefined(typeof(FlagsAttribute), inherit: false)
        ? true
        : throw new ArgumentException($"Type '{typeof(T).FullName}' doesn't have the 'Flags' attribute");
}
