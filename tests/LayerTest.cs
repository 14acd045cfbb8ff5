using System.Reflection;
using System.Reflection.Emit;
using Streethaul.Shell;
using Xunit;

namespace Streethaul.Tests;

/// <summary>The folders of game/ are one project, so the compiler doesn't mind when a lower one reaches up.</summary>
public class LayerTest
{
    const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>From the bottom. Everything else is on top: shell, driving and ui.</summary>
    static readonly string[][] layers = [["Util"], ["Geometry", "Features", "Tiles"], ["Visual"]];
    static readonly Assembly game = typeof(Game).Assembly;

    [Fact]
    public void No_folder_of_the_game_knows_one_above_it()
    {
        var upwards =
            from type in game.GetTypes()
            from used in UsedBy(type).SelectMany(WithItsParts)
            where used.Assembly == game && used.Namespace is not null && LayerOf(used) > LayerOf(type)
            select $"{type.FullName} uses {used.FullName}";
        if (upwards.Any()) Assert.Fail(string.Join("\n", upwards.Distinct()));
    }

    static int LayerOf(Type type) =>
        type.Namespace?.Split('.') is ["Streethaul", var folder, ..] && Array.FindIndex(layers, l => l.Contains(folder)) is >= 0 and var i ? i : layers.Length;

    static IEnumerable<Type> WithItsParts(Type? type) =>
        type is null ? [] : [type, .. WithItsParts(type.GetElementType()), .. type.GenericTypeArguments.SelectMany(WithItsParts)];

    static IEnumerable<Type?> UsedBy(Type type) =>
    [
        type.BaseType, .. type.GetInterfaces(), .. type.GetMembers(All).Where(m => m is not Type).SelectMany(TypesOf),
        .. type.GetMembers(All).OfType<MethodBase>().SelectMany(NamedIn).SelectMany(TypesOf),
    ];

    static IEnumerable<Type?> TypesOf(MemberInfo member) => member switch
    {
        Type type => [type],
        FieldInfo field => [field.DeclaringType, field.FieldType],
        MethodInfo method => [method.DeclaringType, method.ReturnType, .. method.GetGenericArguments(), .. method.GetParameters().Select(p => p.ParameterType)],
        _ => [member.DeclaringType],
    };

    /// <summary>The types, fields and methods in the method's instructions.</summary>
    static IEnumerable<MemberInfo> NamedIn(MethodBase method) =>
        App.MethodCode.NamedIn(method, OperandType.InlineField, OperandType.InlineMethod, OperandType.InlineType, OperandType.InlineTok);
}
