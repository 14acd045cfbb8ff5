namespace Streethaul.Util;

// Calls of delegates that may be null, and cached results.
public static partial class ZVUtils
{
    public static void SafeInvoke(Action? action) => action?.Invoke();
    public static void SafeInvoke<T1>(Action<T1>? action, T1 a) => action?.Invoke(a);
    public static void SafeInvoke<T1, T2>(Action<T1, T2>? action, T1 a, T2 b) => action?.Invoke(a, b);
    public static void SafeInvoke<T1, T2, T3>(Action<T1, T2, T3>? action, T1 a, T2 b, T3 c) => action?.Invoke(a, b, c);
    public static void SafeInvoke<T1, T2, T3, T4>(Action<T1, T2, T3, T4>? action, T1 a, T2 b, T3 c, T4 d) => action?.Invoke(a, b, c, d);

    public static TResult? SafeInvoke<TResult>(Func<TResult>? f) => f is null ? default : f();
    public static TResult? SafeInvoke<T1, TResult>(Func<T1, TResult>? f, T1 a) => f is null ? default : f(a);
    public static TResult? SafeInvoke<T1, T2, TResult>(Func<T1, T2, TResult>? f, T1 a, T2 b) => f is null ? default : f(a, b);

    public static TResult? SafeInvoke<T1, T2, T3, TResult>(Func<T1, T2, T3, TResult>? f, T1 a, T2 b, T3 c) =>
        f is null ? default : f(a, b, c);

    public static TResult? SafeInvoke<T1, T2, T3, T4, TResult>(Func<T1, T2, T3, T4, TResult>? f, T1 a, T2 b, T3 c, T4 d) =>
        f is null ? default : f(a, b, c, d);

    /// <summary>
    /// Returns a function that computes its value only once. If the computation throws an exception, later calls return the default value.
    /// So does a call that the computation itself makes.
    /// </summary>
    public static Func<T?> Memoize<T>(Func<T> getValue)
    {
        var isAsked = false;
        T? value = default;
        return () =>
        {
            if (isAsked)
                return value;
            isAsked = true;
            value = getValue();
            return value;
        };
    }

    /// <summary>
    /// Returns a function that computes its result only once for each argument. It must not be shared by several threads.
    /// </summary>
    public static Func<T, TResult> Memoize<T, TResult>(Func<T, TResult> func) where T : notnull
    {
        var known = new Dictionary<T, TResult>();
        return argument => known.TryGetValue(argument, out var result) ? result : known[argument] = func(argument);
    }
}
