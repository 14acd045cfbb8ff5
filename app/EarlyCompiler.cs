using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Desktop;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Splines;
using Streethaul.Splines.Examples;

namespace Streethaul.App;

/// <summary>
/// Compiles all methods on background threads while the player still sees the title. Otherwise the runtime would compile each method when
/// it is first called, and the first crash, the first rain and so on would each delay a frame.
/// </summary>
sealed class EarlyCompiler(params Assembly[] assemblies)
{
    const BindingFlags Declared =
        BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    /// <summary>The number of threads. One core stays free for the main thread.</summary>
    static readonly int Threads = Math.Clamp(Environment.ProcessorCount - 1, 1, 3);

    /// <summary>
    /// For each interface of a collection, the class that usually implements it. If code calls the interface, the method of this class is
    /// compiled.
    /// </summary>
    static readonly Dictionary<Type, Type> collections = new()
    {
        [typeof(IReadOnlyDictionary<,>)] = typeof(Dictionary<,>),
        [typeof(IReadOnlyList<>)] = typeof(List<>),
    };

    /// <summary>
    /// Counts the calls of Start. Only the first call compiles, because one compilation is enough for all games of a process.
    /// </summary>
    static int starts;

    readonly ConcurrentDictionary<string, bool> seenTypes = [];
    readonly ConcurrentDictionary<(Module, int, string, string), bool> seenMethods = [];
    readonly ThreadLocal<Queue<MethodBase>> waiting = new(static () => []);
    Type[] types = [];

    /// <summary>The number of types that threads have begun to compile.</summary>
    int begunTypes;

    /// <summary>Compiles all code that the main thread runs during a drive.</summary>
    /// <param name="beginsInSample">Whether the game starts in a sample. Then the code of the samples is compiled first.</param>
    /// <returns>The thread that ends when everything is compiled; null if an earlier call has begun that.</returns>
    public static Thread? Start(bool beginsInSample)
    {
        if (Interlocked.Increment(ref starts) > 1)
            return null;
        Type[] oneOfEachSample = beginsInSample ? [typeof(SceneBootstrap), typeof(SampleScenes), typeof(HandleInput)] : [];
        Type[] oneOfEach =
        [
            typeof(Host), typeof(Game), typeof(Spline), typeof(InitGroup), typeof(Jitter2.World), typeof(Renderer), typeof(Scenes),
            typeof(StbTrueTypeSharp.StbTrueType)
        ];
        var compiler = new EarlyCompiler(Array.ConvertAll([.. oneOfEachSample, .. oneOfEach], static (Type type) => type.Assembly));
        return StartThread(compiler.CompileAll);
    }

    /// <summary>
    /// Starts a background thread. An error there is only logged, since the game also runs without early compilation, though less smoothly.
    /// </summary>
    static Thread StartThread(Action compile)
    {
        var thread = new Thread(Try) { Name = "Early compiler", IsBackground = true, Priority = ThreadPriority.Lowest };
        thread.Start();
        return thread;

        void Try()
        {
            try
            {
                compile();
            }
            catch (Exception e)
            {
                Log.Warning($"Compiling methods early has failed: {e.Message}");
            }
        }
    }

    public void CompileAll()
    {
        types = [.. assemblies.SelectMany(assembly => assembly.GetTypes())];
        var helpers = Enumerable.Range(1, Threads - 1).Select(_ => StartThread(CompileTypes)).ToArray();
        CompileTypes();
        foreach (var helper in helpers)
            helper.Join();
        OptimiseRotations();
    }

    void CompileTypes()
    {
        for (var number = Interlocked.Increment(ref begunTypes); number <= types.Length; number = Interlocked.Increment(ref begunTypes))
        {
            Add(types[number - 1]);
            while (waiting.Value!.TryDequeue(out var method))
                Compile(method);
        }
    }

    /// <summary>
    /// HACK: calls the functions for rotations often enough that the runtime optimises them for this processor. That takes milliseconds,
    /// and would otherwise happen in the first bend of the road.
    /// </summary>
    static void OptimiseRotations()
    {
        for (var i = 0; i < 200; i++)
        {
            GC.KeepAlive(Rotations.Euler(i, 2 * i, 3 * i));
            Thread.Sleep(10);
        }
    }

    void Add(Type? type)
    {
        if (type is null || type.ContainsGenericParameters || !seenTypes.TryAdd(CodeKeyOf(type), true))
            return;
        foreach (var method in type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared)))
            Add(method);
        if (type.BaseType is { IsGenericType: true } parent)
            Add(parent);
    }

    void Add(MethodBase method)
    {
        if (!method.ContainsGenericParameters && !method.IsAbstract && Remember(method))
            waiting.Value!.Enqueue(method);
    }

    /// <summary>Returns false if the method was already known.</summary>
    bool Remember(MethodBase method) =>
        seenMethods.TryAdd((method.Module, method.MetadataToken, CodeKeyOf(method.DeclaringType!.GetGenericArguments()),
            method.IsGenericMethod ? CodeKeyOf(method.GetGenericArguments()) : ""), true);

    /// <summary>
    /// A text for the type arguments that need code of their own. All classes share the code of generic types and
    /// methods; only structs have their own.
    /// </summary>
    static string CodeKeyOf(Type[] arguments) => string.Join(',', arguments.Select(type => type.IsValueType ? CodeKeyOf(type) : ""));

    static string CodeKeyOf(Type type) => type.IsGenericType
        ? $"{type.GetGenericTypeDefinition().TypeHandle.Value}<{CodeKeyOf(type.GetGenericArguments())}>"
        : $"{type.TypeHandle.Value}";

    /// <summary>
    /// Compiles a method, and adds the generic code that it uses. This code is compiled separately for each struct, and only its callers
    /// tell which structs these are.
    /// </summary>
    void Compile(MethodBase method)
    {
        if (method.GetMethodBody() is null)
            return;
        var ofType = method.DeclaringType!.GetGenericArguments();
        var ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : [];
        // HACK: without an entry point, the runtime would skip the virtual method.
        if (method.IsVirtual)
            method.MethodHandle.GetFunctionPointer();
        RuntimeHelpers.PrepareMethod(method.MethodHandle, [.. ofType.Concat(ofMethod).Select(type => type.TypeHandle)]);
        foreach (var named in MethodCode.NamedIn(method, OperandType.InlineMethod, OperandType.InlineField))
        {
            if (named is MethodBase called)
                AddCalled(called);
            // For generic types, also add the code that no instruction names: virtual methods, and the initialisation of static fields.
            if (named.DeclaringType is not { IsGenericType: true } type)
                continue;
            if (assemblies.Contains(type.Assembly))
                Add(type);
            else if (type.GetGenericTypeDefinition() == typeof(EqualityComparer<>))
                Add(type.GetProperty("Default")!.GetValue(null)!.GetType());
            else if (type.TypeInitializer is { } initializer)
                Add(initializer);
        }
    }

    void AddCalled(MethodBase called)
    {
        if (called.DeclaringType is { IsInterface: true, IsGenericType: true } type
            && collections.TryGetValue(type.GetGenericTypeDefinition(), out var collection))
            Add(ImplementationIn(collection.MakeGenericType(type.GetGenericArguments()), called));
        if (called is MethodInfo { IsGenericMethod: true, DeclaringType.IsInterface: true } interfaceMethod)
            AddImplementations(interfaceMethod);
        if (called.IsGenericMethod || called.DeclaringType is { IsGenericType: true } || !IsCompiled(called.Module))
            Add(called);
    }

    /// <summary>Whether the module is already compiled. Only those of the runtime are.</summary>
    static bool IsCompiled(Module module) => module.Name.StartsWith("System.");

    void AddImplementations(MethodInfo interfaceMethod)
    {
        if (!Remember(interfaceMethod))
            return;
        foreach (var type in types.Where(type =>
            type is { IsInterface: false, ContainsGenericParameters: false } && type.IsAssignableTo(interfaceMethod.DeclaringType)))
        {
            Add(ImplementationIn(type, interfaceMethod).MakeGenericMethod(interfaceMethod.GetGenericArguments()));
        }
    }

    static MethodInfo ImplementationIn(Type type, MethodBase interfaceMethod)
    {
        var map = type.GetInterfaceMap(interfaceMethod.DeclaringType!);
        return map.TargetMethods[Array.FindIndex(map.InterfaceMethods, interfaceMethod.HasSameMetadataDefinitionAs)];
    }
}
