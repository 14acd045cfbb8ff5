using System.Reflection;
using System.Reflection.Emit;

namespace Streethaul.App;

/// <summary>Reads the compiled instructions of a method.</summary>
public static class MethodCode
{
    static readonly Dictionary<short, OperandType> operands = typeof(OpCodes).GetFields()
        .Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value, code => code.OperandType);

    /// <summary>The methods, fields or types to which a method's instructions refer, for the given kinds of operands.</summary>
    public static IEnumerable<MemberInfo> NamedIn(MethodBase method, params OperandType[] kinds)
    {
        var code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        var ofType = method.DeclaringType!.GetGenericArguments();
        var ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : [];
        for (var at = 0; at < code.Length;)
        {
            // The code of an instruction has one byte, or two if the first is FE.
            var instruction = code[at] == 0xFE ? (short)(code[at++] << 8 | code[at++]) : code[at++];
            var operand = operands[instruction];
            if (Array.IndexOf(kinds, operand) >= 0)
                yield return method.Module.ResolveMember(BitConverter.ToInt32(code, at), ofType, ofMethod)!;
            at += operand switch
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
