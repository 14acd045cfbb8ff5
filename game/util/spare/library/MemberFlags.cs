using System.Reflection;

namespace Streethaul.Util;

// Flags that select members of a type. Their lower half consists of the runtime's own binding flags.
public static partial class ZVUtils
{
    public readonly struct Flags(long flags) : IEquatable<Flags>
    {
        readonly long flags = flags;

        public static readonly Flags None = 0,
            IgnoreCase = 1,
            DeclaredOnly = 2,
            Instance = 4,
            Static = 8,
            Public = 16,
            NonPublic = 32,
            ExactBinding = 65536,
            PartialNameMatch = 1L << 32,
            TrimExplicitlyImplemented = 1L << 33,
            ExcludeExplicitlyImplemented = 1L << 34,
            ExcludeBackingMembers = 1L << 35,
            IgnoreParameterModifiers = 1L << 36,
            ExcludeHiddenMembers = 1L << 37;

        public static readonly Flags AnyVisibility = Public | NonPublic,
            InstancePublic = Instance | Public,
            InstancePrivate = Instance | NonPublic,
            InstanceAnyVisibility = Instance | AnyVisibility,
            StaticPublic = Static | Public,
            StaticPrivate = Static | NonPublic,
            StaticAnyVisibility = Static | AnyVisibility,
            InstancePublicDeclaredOnly = InstancePublic | DeclaredOnly,
            InstancePrivateDeclaredOnly = InstancePrivate | DeclaredOnly,
            InstanceAnyDeclaredOnly = InstanceAnyVisibility | DeclaredOnly,
            StaticPublicDeclaredOnly = StaticPublic | DeclaredOnly,
            StaticPrivateDeclaredOnly = StaticPrivate | DeclaredOnly,
            StaticAnyDeclaredOnly = StaticAnyVisibility | DeclaredOnly,
            StaticInstanceAnyVisibility = InstanceAnyVisibility | Static,
            Default = InstanceAnyVisibility,
            AllMembers = StaticInstanceAnyVisibility;

        static readonly SortedDictionary<string, Flags> flagNames = NameAll();

        static SortedDictionary<string, Flags> NameAll()
        {
            var names = new SortedDictionary<string, Flags>(StringComparer.Ordinal)
            {
                [nameof(PartialNameMatch)] = PartialNameMatch,
                [nameof(TrimExplicitlyImplemented)] = TrimExplicitlyImplemented,
                [nameof(ExcludeExplicitlyImplemented)] = ExcludeExplicitlyImplemented,
                [nameof(ExcludeBackingMembers)] = ExcludeBackingMembers,
                [nameof(IgnoreParameterModifiers)] = IgnoreParameterModifiers,
                [nameof(ExcludeHiddenMembers)] = ExcludeHiddenMembers,
            };
            foreach (var flag in Enum.GetValues<BindingFlags>())
                if (flag != 0)
                    names[flag.ToString()] = (long)flag;
            return names;
        }

        public static implicit operator Flags(long value) => new(value);
        public static implicit operator long(Flags f) => f.flags;
        public static explicit operator int(Flags f) => (int)f.flags;
        public static implicit operator BindingFlags(Flags f) => (BindingFlags)(int)f.flags;

        public static Flags operator |(Flags a, Flags b) => a.flags | b.flags;
        public static Flags operator &(Flags a, Flags b) => a.flags & b.flags;
        public static Flags operator -(Flags a, Flags b) => a.flags & ~b.flags;
        public static bool operator ==(Flags a, Flags b) => a.flags == b.flags;
        public static bool operator !=(Flags a, Flags b) => a.flags != b.flags;

        public bool IsSet(Flags mask) => (flags & mask.flags) == mask.flags;
        public bool IsAnySet(Flags mask) => (flags & mask.flags) != 0;
        public bool IsNotSet(Flags mask) => !IsAnySet(mask);
        public static Flags SetIf(Flags flags, Flags mask, bool condition) => condition ? flags | mask : flags;
        public static Flags ClearIf(Flags flags, Flags mask, bool condition) => condition ? flags - mask : flags;
        public static Flags SetOnlyIf(Flags flags, Flags mask, bool condition) => condition ? flags | mask : flags - mask;

        public bool Equals(Flags other) => this == other;
        public override bool Equals(object? obj) => obj is Flags other && this == other;
        public override int GetHashCode() => flags.GetHashCode();

        public override string ToString()
        {
            var self = this;
            return string.Join(" | ", flagNames.Where(f => self.IsSet(f.Value)).Select(static f => f.Key));
        }
    }
}
