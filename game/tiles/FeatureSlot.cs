namespace Streethaul.Tiles;

/// <summary>
/// The key of one feature list of a tile: the exact feature class, and a role that tells apart several lists of that class.
/// </summary>
public readonly struct FeatureSlot(Type clrType, string? role) : IEquatable<FeatureSlot>
{
    public readonly Type ClrType = clrType;

    /// <summary>Null for the main list of the class.</summary>
    public readonly string? Role = role;

    public static FeatureSlot Of<T>(string? role = null) => new(typeof(T), role);

    public bool Equals(FeatureSlot other) => ClrType == other.ClrType && string.Equals(Role, other.Role, StringComparison.Ordinal);
    public override bool Equals(object? obj) => obj is FeatureSlot other && Equals(other);
    public override int GetHashCode() => HashCode.Combine(ClrType, Role);
    public override string ToString() => Role is null ? ClrType.Name : $"{ClrType.Name}:{Role}";
}
