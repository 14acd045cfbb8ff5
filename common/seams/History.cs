using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>Records what was done to each person and car, and to the whole town.</summary>
sealed class History
{
    readonly Dictionary<Entity, List<string>> own = [];
    readonly List<string> town = [];

    public int Count { get; private set; }

    /// <param name="who">The person or car, or <see cref="Entity.Null"/> for the whole town.</param>
    public void Add(double seconds, string what, Entity who)
    {
        Count++;
        var line = $"{seconds:0} s {what}";
        if (who == Entity.Null)
            town.Add(line);
        else if (own.TryGetValue(who, out var lines))
            lines.Add(line);
        else
            own[who] = [line];
    }

    public string Of(Entity who)
    {
        var lines = own.TryGetValue(who, out var known) ? string.Join(", ", known.TakeLast(8)) : "nothing";
        return town.Count == 0 ? lines : $"{lines}; to the town: {string.Join(", ", town.TakeLast(4))}";
    }
}
