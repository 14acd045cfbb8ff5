namespace Streethaul.Sim;

public static class KelvoExtension
{
    /// <summary>Makes room for all entities that the query selects, or for twice as many.</summary>
    public static void EnsureCapacity<T>(this List<T> list, Query entityQuery, bool doubleCapacity = false)
    {
        var count = entityQuery.Count;
        if (list.Capacity < count)
            list.Capacity = doubleCapacity ? count * 2 : count;
    }
}
