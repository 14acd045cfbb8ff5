using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>The faults found in a town. The same fault of the same person or car counts once.</summary>
/// <param name="clock">The town's time in seconds.</param>
/// <param name="describe">Describes a fault of this person or car, with what was done to it before.</param>
/// <param name="isOnPurpose">Whether the scene shows this kind of fault, at this person or car, on purpose.</param>
sealed class Faults(Func<double> clock, Func<Entity, string, string> describe, Func<string, Entity, bool> isOnPurpose)
{
    const int ExamplesShown = 3;

    /// <summary>Starts a further line in the description of a fault.</summary>
    public const string Indent = "\n             ";

    readonly Dictionary<(string Kind, Entity Who), (double Since, int LastCheck)> lasting = [];
    readonly HashSet<(string Kind, Entity Who)> told = [];
    readonly Dictionary<string, List<string>> found = [];
    int check;

    public void BeginCheck() => check++;

    public void Add(string kind, Entity who, string detail = "")
    {
        if (isOnPurpose(kind, who) || !told.Add((kind, who)))
            return;
        if (!found.TryGetValue(kind, out var cases))
            found[kind] = cases = [];
        cases.Add(cases.Count < ExamplesShown ? Describe(who, detail) : "");
    }

    /// <summary>
    /// Adds a fault once its condition has held for more than this many seconds. Has to be called in every check in which the condition
    /// holds.
    /// </summary>
    public void AddIfLasts(float seconds, string kind, Entity who, Func<string>? detail = null)
    {
        var isNew = !lasting.TryGetValue((kind, who), out var known) || known.LastCheck < check - 1;
        var since = isNew ? clock() : known.Since;
        lasting[(kind, who)] = (since, check);
        if (clock() - since > seconds)
            Add(kind, who, detail?.Invoke() ?? "");
    }

    /// <summary>The kinds of faults that were found.</summary>
    public IReadOnlyCollection<string> Kinds => found.Keys;

    /// <summary>Whether this kind of fault was found at this person or car.</summary>
    public bool Includes(string kind, Entity who) => told.Contains((kind, who));

    string Describe(Entity who, string detail) => $"at {clock():0} s: {describe(who, detail)}";

    public void Show(string title)
    {
        Figures.Show($"{title}: faults", found.Sum(kind => kind.Value.Count), 0, "");
        foreach (var (kind, cases) in found.OrderByDescending(kind => kind.Value.Count))
        {
            Figures.Note($"  {cases.Count} x {kind}");
            foreach (var one in cases.Take(ExamplesShown))
                Figures.Note($"      {one}");
        }
    }
}
