namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Finds with which of their ends several roads meet.</summary>
static class MeetingEnds
{
    /// <summary>
    /// One end of each road, so that all of them lie as close together as they can. Of several equally good choices it takes the first.
    /// </summary>
    public static int[] Find(IReadOnlyList<Vector3[]> ends)
    {
        var choice = new int[ends.Count];
        int[] best = [.. choice];
        float least = float.MaxValue;
        do
        {
            float spread = GetSpread(ends, choice);
            if (spread >= least)
                continue;
            least = spread;
            best = [.. choice];
        }
        while (Advance(ends, choice));
        return best;
    }

    /// <summary>Counts on, the last road fastest. False once all choices have been seen.</summary>
    static bool Advance(IReadOnlyList<Vector3[]> ends, int[] choice)
    {
        for (int i = choice.Length - 1; i >= 0; i--)
        {
            if (++choice[i] < ends[i].Length)
                return true;
            choice[i] = 0;
        }
        return false;
    }

    static float GetSpread(IReadOnlyList<Vector3[]> ends, int[] choice)
    {
        Vector3 middle = Vector3.Zero;
        for (int i = 0; i < choice.Length; i++)
            middle += ends[i][choice[i]] / choice.Length;
        float spread = 0;
        for (int i = 0; i < choice.Length; i++)
            spread += Vector3.DistanceSquared(ends[i][choice[i]], middle);
        return spread;
    }
}
