using System.Collections;
using System.Reflection;

namespace Streethaul.Util;

/// <summary>A running routine, identified by the name of its method.</summary>
public readonly record struct CREntry(SceneComponent Target, string Name);

/// <summary>
/// Starts routines by the name of their method. A routine can't be started while another one of the same name is running.
/// </summary>
public static class CR
{
    sealed class State
    {
        public readonly List<(CREntry Entry, Routine? Running)> Entries = [];
        public SceneComponent? Root;
    }

    static State Current => (Host.Current ?? throw new InvalidOperationException("No game is running.")).ServiceOrNew<State>();

    public static IReadOnlyList<CREntry> Entries => [.. Current.Entries.Select(static e => e.Entry)];

    /// <summary>The component that waits for the end of each of these routines. Without it, no routine can be started.</summary>
    public static SceneComponent? Root => Current.Root;

    public static void Init(SceneComponent rootBehaviour) => Current.Root = rootBehaviour;

    public static void Start(SceneComponent? target, string name)
    {
        if (!Check(target, name))
            return;
        if (!target!.Object.IsActive)
            Log.Error($"[CR] Trying to run a routine on an inactive sceneObject: {name} {target.Object.Name}");
        else if (FindEntry(name) >= 0)
            Log.Error("[CR] Trying to run a routine that is already running: " + name);
        else if (!Root.Exists())
            Log.Error("[CR] There is no root to run a routine on: " + name);
        else
        {
            var entry = new CREntry(target, name);
            Current.Entries.Add((entry, null));
            Root.StartRoutine(RunEntryCR(entry));
        }
    }

    /// <summary>Stops the routine. Another one of this name can be started at once.</summary>
    public static void Stop(SceneComponent? target, string name)
    {
        if (!Check(target, name))
            return;
        var at = Current.Entries.FindIndex(e => e.Entry == new CREntry(target!, name));
        if (at < 0)
            return;
        Current.Entries[at].Running?.Stop();
        Current.Entries.RemoveAt(at);
    }

    static bool Check(SceneComponent? target, string name)
    {
        if (target.Exists())
            return true;
        Log.Error("[CR] Trying to run a routine on a null target: " + name);
        return false;
    }

    public static int FindEntry(string name) => Current.Entries.FindIndex(e => e.Entry.Name == name);

    public static IEnumerator RunEntryCR(CREntry entry)
    {
        var entries = Current.Entries;
        try
        {
            var method = entry.Target.GetType().GetMethod(entry.Name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                ?? throw new MissingMethodException(entry.Target.GetType().Name, entry.Name);
            var routine = entry.Target.StartRoutine((IEnumerator)method.Invoke(entry.Target, null)!);
            var at = entries.FindIndex(e => e.Entry == entry);
            if (at >= 0)
                entries[at] = (entry, routine);
            yield return routine;
        }
        finally
        {
            entries.RemoveAll(e => e.Entry == entry);
        }
    }
}
