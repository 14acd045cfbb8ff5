using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>The faults found in a town. The same fault of the same person or car counts once.</summary>
sealed class Faults(SeamsTown town)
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
        if (!told.Add((kind, who)))
            return;
        if (!found.TryGetValue(kind, out var cases))
            found[kind] = cases = [];
        cases.Add(cases.Count < ExamplesShown ? Describe(who, detail) : "");
    }

    /// <summary>Call it in each check in which the condition holds. It counts as a fault once it has held for this many seconds.</summary>
    public void AddIfLasts(float seconds, string kind, Entity who, Func<string>? detail = null)
    {
        var isNew = !lasting.TryGetValue((kind, who), out var known) || known.LastCheck < check - 1;
        var since = isNew ? town.Seconds : known.Since;
        lasting[(kind, who)] = (since, check);
        if (town.Seconds - since > seconds)
            Add(kind, who, detail?.Invoke() ?? "");
    }

    string Describe(Entity who, string detail)
    {
        var text = who == Entity.Null ? detail : $"{EntityText.Of(town.Entities, who)} {detail}";
        return $"at {town.Seconds:0} s: {text}{Indent}before: {town.History.Of(who)}";
    }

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
