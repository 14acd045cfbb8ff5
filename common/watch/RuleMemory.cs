using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>
/// What a rule remembers about people and vehicles from one moment to the next. It forgets those for which the rule keeps nothing.
/// </summary>
sealed class RuleMemory<T>
{
    Dictionary<Entity, T> now = [], before = [];

    public bool Knows(Entity who, out T known) => before.TryGetValue(who, out known!);

    public void Keep(Entity who, T known) => now[who] = known;

    public void EndMoment()
    {
        (before, now) = (now, before);
        now.Clear();
    }
}
