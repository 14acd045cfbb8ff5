namespace Streethaul.Util;

// Picking random items, and shuffling lists.
public static partial class ZVUtils
{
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
