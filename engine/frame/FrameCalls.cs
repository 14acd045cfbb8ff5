using System.Collections.Concurrent;
using System.Reflection;

namespace Streethaul.Engine;

/// <summary>
/// Tells which frame calls a type of component overrides. The others are skipped, since the methods of SceneComponent itself do nothing.
/// </summary>
/// <param name="OfApp">Whether it overrides AppPaused, AppQuitting or both.</param>
readonly record struct FrameCalls(bool FixedStep, bool EachFrame, bool LateFrame, bool OfApp)
{
    const BindingFlags AnyVisibility = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly ConcurrentDictionary<Type, FrameCalls> known = new();

    public static FrameCalls Of(Type type) => known.GetOrAdd(type, static t => new(
        Answers(t, nameof(SceneComponent.FixedStep)),
        Answers(t, nameof(SceneComponent.EachFrame)),
        Answers(t, nameof(SceneComponent.LateFrame)),
        Answers(t, nameof(SceneComponent.AppPaused), typeof(bool)) || Answers(t, nameof(SceneComponent.AppQuitting))));

    static bool Answers(Type type, string call, params Type[] parameters) =>
        type.GetMethod(call, AnyVisibility, parameters)!.DeclaringType != typeof(SceneComponent);
}
