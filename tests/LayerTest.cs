using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using Streethaul.Shell;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests;

/// <summary>
/// The folders of game/ are one project, and so are those of sim/, so the compiler allows references to higher folders.
/// </summary>
public class LayerTest
{
    const BindingFlags All =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    /// <summary>The layers from the bottom up. All other folders are above them: shell, driving and ui.</summary>
    static readonly string[][] layers = [["Util"], ["Geometry", "Features", "Tiles"], ["Visual"]];
    static readonly Assembly game = typeof(Game).Assembly;

    [Fact]
    public void No_folder_of_the_game_refers_to_one_above_it()
    {
        var upwards =
            from type in game.GetTypes()
            from used in UsedBy(type).SelectMany(WithItsParts)
            where used.Assembly == game && used.Namespace is not null && LayerOf(used) > LayerOf(type)
            select $"{type.FullName} uses {used.FullName}";
        if (upwards.Any())
            Assert.Fail(string.Join("\n", upwards.Distinct()));
    }

    /// <summary>The start-up may refer to all areas, because it decides by the scene's settings which of them there are.</summary>
    [Fact]
    public void The_shared_folders_of_the_city_refer_to_no_area()
    {
        var simulation = typeof(InitGroup).Assembly;
        var startUp = TypesIn(simulation, "core/initializers", "core/bootstrap", "core/installers", "core/settings");
        var upwards =
            from type in simulation.GetTypes()
            where IsShared(type) && !startUp.Contains(type)
            from used in UsedBy(type).SelectMany(WithItsParts)
            where used.Assembly == simulation && !IsShared(used)
            select $"{type.FullName} uses {used.FullName}";
        if (upwards.Any())
            Assert.Fail(string.Join("\n", upwards.Distinct()));
    }

    /// <summary>
    /// Whether the type is in sim/core, sim/util or sim/culling. The areas may refer to each other: pedestrians get into cars, for example.
    /// </summary>
    static bool IsShared(Type type) => type.Namespace?.Split('.') is not ["Streethaul", "Sim", not "Culling", ..];

    /// <summary>Finds types by the files of their methods, which the debug symbols name.</summary>
    static HashSet<Type> TypesIn(Assembly assembly, params string[] folders)
    {
        using var symbols = MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(Path.ChangeExtension(assembly.Location, ".pdb")));
        var reader = symbols.GetMetadataReader();
        var found = new HashSet<Type>();
        foreach (var handle in reader.MethodDebugInformation)
        {
            var document = reader.GetMethodDebugInformation(handle).Document;
            if (document.IsNil
                || !folders.Any(folder =>
                    reader.GetString(reader.GetDocument(document).Name).Replace('\\', '/').Contains($"/sim/{folder}/")))
                continue;
            for (var type = assembly.ManifestModule.ResolveMethod(
                    MetadataTokens.GetToken(handle.ToDefinitionHandle()))!.DeclaringType; type is not null; type = type.DeclaringType)
                found.Add(type);
        }
        return found;
    }

    static int LayerOf(Type type) =>
        type.Namespace?.Split('.') is ["Streethaul", var folder, ..] && Array.FindIndex(layers, l => l.Contains(folder)) is >= 0 and var i
            ? i
            : layers.Length;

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
        MethodInfo method =>
        [
            method.DeclaringType,
            method.ReturnType,
            .. method.GetGenericArguments(),
            .. method.GetParameters().Select(p => p.ParameterType)
        ],
        _ => [member.DeclaringType],
    };

    /// <summary>The types, fields and methods to which the method's instructions refer.</summary>
    static IEnumerable<MemberInfo> NamedIn(MethodBase method) =>
        App.MethodCode.NamedIn(method, OperandType.InlineField, OperandType.InlineMethod, OperandType.InlineType, OperandType.InlineTok);
}
