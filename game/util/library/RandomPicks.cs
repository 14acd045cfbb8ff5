namespace Streethaul.Util;

// Picking random items, and shuffling lists.
public static partial class ZVUtils
{
    public static int RandomIndex<T>(IReadOnlyList<T> list) => SharedRandom.Next(list.Count);
    public static T RandomElement<T>(IReadOnlyList<T> list) => list[RandomIndex(list)];

    /// <summary>
    /// Returns consecutive items from a random start, which continue at the front of the list after its end. A list with too few items is
    /// returned whole.
    /// </summary>
    public static List<T> PseudoRandomElements<T>(IReadOnlyList<T> list, int count)
    {
        if (count >= list.Count)
            return [.. list];
        var picked = new List<T>();
        for (int i = 0, at = RandomIndex(list); i < count; i++)
            picked.Add(list[(at + i) % list.Count]);
        return picked;
    }

    public static void Shuffle<T>(IList<T> self) => Shuffle(self, SharedRandom);
    public static void ShuffleArray<T>(T[] array, int seed) => Shuffle(array, new Random(seed));

    public static List<T> GetShuffledCopy<T>(List<T> list)
    {
        List<T> copy = [.. list];
        Shuffle(copy);
        return copy;
    }

    static void Shuffle<T>(IList<T> list, Random random)
    {
        for (var i = 0; i < list.Count - 1; i++)
        {
            var j = random.Next(i, list.Count);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }
}
