using System.Reflection;

namespace Streethaul.Sim;

/// <summary>Shows a setting only if a bool member of the same object is true, or false if inverted.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public abstract class VisibleFieldBaseAttribute(string condition, bool inverted, int indentLevel) : Attribute
{
    public string Condition => condition;
    public bool Inverted => inverted;
    public int IndentLevel => indentLevel;
}

public sealed class ShowIfAttribute(string condition, int indentLevel = 0)
    : VisibleFieldBaseAttribute(condition, inverted: false, indentLevel);

public sealed class HideIfAttribute(string condition, int indentLevel = 0)
    : VisibleFieldBaseAttribute(condition, inverted: true, indentLevel);

public static class AttributeExtension
{
    /// <summary>Returns null if the member is null or doesn't have the attribute.</summary>
    public static T? GetAttribute<T>(this MemberInfo? member) where T : Attribute =>
        member?.GetCustomAttributes<T>(inherit: true).FirstOrDefault();
}
