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
    static readonly Dictionary<short, OpCode> opCodes = typeof(OpCodes).GetFields().Select(f => (OpCode)f.GetValue(null)!).ToDictionary(o => o.Value);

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
    static IEnumerable<MemberInfo> NamedIn(MethodBase method)
    {
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (var at = 0; at < code.Length;)
        {
            var op = opCodes[code[at] == 0xFE ? (short)(0xFE00 | code[at + 1]) : code[at]];
            at += op.Size;
            if (op.OperandType is OperandType.InlineField or OperandType.InlineMethod or OperandType.InlineType or OperandType.InlineTok)
                yield return method.Module.ResolveMember(BitConverter.ToInt32(code, at), method.DeclaringType!.GetGenericArguments(),
                    method.IsGenericMethod ? method.GetGenericArguments() : null)!;
            at += op.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
                _ => 4,
            };
        }
    }
}
