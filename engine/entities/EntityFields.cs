/*
 * Builds a method per record type that rewrites the entities stored inside array elements.
 * TranslationOf searches the type's fields recursively for paths ending in an Entity, then emits
 * IL that follows each path by address and passes the value there through EntityMap.Translate. The
 * outcome, null included, is cached by type, so reflection and code generation aren't repeated on
 * later calls.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Emit;

namespace Streethaul.Entities;

/// <summary>
/// Finds references to entities in plain records. When entities are copied, references among them have to refer to the copies.
/// </summary>
static class EntityFields
{
    /// <summary>
    /// Two threads asking for a new type at once may both generate a method, but only one is kept.
    /// </summary>
    static readonly ConcurrentDictionary<Type, Action<Array, int, EntityMap>?> known = [];

    /// <summary>A method that replaces the references in one record of an array. Null for records without references.</summary>
    internal static Action<Array, int, EntityMap>? TranslationOf(Type record) => known.GetOrAdd(record, static record =>
    {
        FieldInfo[][] references = [.. FindReferences(record, [])];
        return references.Length == 0 ? null : GenerateTranslation(record, references);
    });

    internal static FieldInfo[] Of(Type type) => type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);

    /// <summary>
    /// Each result is a path of nested fields: a struct field A that holds an Entity B gives [A,
    /// B].
    /// </summary>
    static IEnumerable<FieldInfo[]> FindReferences(Type type, FieldInfo[] fields)
    {
        // A record that is itself an Entity gives one empty path, so the element's own address is
        // used.
        if (type == typeof(Entity))
            return [fields];
        // Primitives must end the search, because int has a field of type int and the recursion
        // would never stop. Classes end it too, so entities behind object references aren't found.
        if (!type.IsValueType || type.IsPrimitive || type.IsEnum)
            return [];
        return Of(type).SelectMany(field => FindReferences(field.FieldType, [.. fields, field]));
    }

    /// <summary>Generates a method that runs <c>field = map.Translate(field)</c> for each reference.</summary>
    static Action<Array, int, EntityMap> GenerateTranslation(Type record, FieldInfo[][] references)
    {
        var method = new DynamicMethod(
            "TranslateReferences",
            null,
            [typeof(Array), typeof(int), typeof(EntityMap)],
            typeof(EntityFields).Module,
            skipVisibility: true);
        var code = method.GetILGenerator();
        var field = code.DeclareLocal(typeof(Entity).MakeByRefType());
        foreach (var reference in references)
        {
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(OpCodes.Castclass, record.MakeArrayType());
            code.Emit(OpCodes.Ldarg_1);
            // Loads the element's address, not a copy, so that the final store changes the array
            // itself.
            code.Emit(OpCodes.Ldelema, record);
            foreach (var step in reference)
                code.Emit(OpCodes.Ldflda, step);
            code.Emit(OpCodes.Stloc, field);
            // Stobj needs the destination below the value, so the address is pushed before the
            // call's arguments.
            code.Emit(OpCodes.Ldloc, field);
            code.Emit(OpCodes.Ldarg_2);
            code.Emit(OpCodes.Ldloc, field);
            code.Emit(OpCodes.Ldobj, typeof(Entity));
            code.Emit(
                OpCodes.Call,
                typeof(EntityMap).GetMethod(nameof(EntityMap.Translate), BindingFlags.Instance | BindingFlags.NonPublic)!);
            code.Emit(OpCodes.Stobj, typeof(Entity));
        }
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<Action<Array, int, EntityMap>>();
    }
}
