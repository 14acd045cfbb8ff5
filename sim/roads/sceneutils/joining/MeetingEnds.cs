namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Finds the ends at which several roads meet.</summary>
static class MeetingEnds
{
    /// <summary>
    /// Chooses one end of each road, so that all of them are as close together as possible. Of equally good choices, it returns the first.
    /// </summary>
    public static int[] Find(IReadOnlyList<Vector3[]> ends)
    {
        var choice = new int[ends.Count];
        int[] best = [.. choice];
        var least = float.MaxValue;
        do
        {
            var spread = GetSpread(ends, choice);
            if (spread >= least)
                continue;
            least = spread;
            best = [.. choice];
        }
        while (Advance(ends, choice));
        return best;
    }

    /// <summary>Changes the array to the next combination of ends. Returns false after the last one.</summary>
    static bool Advance(IReadOnlyList<Vector3[]> ends, int[] choice)
    {
        for (var i = choice.Length - 1; i >= 0; i--)
        {
            if (++choice[i] < ends[i].Length)
                return true;
            choice[i] = 0;
        }
        return false;
    }

    static float GetSpread(IReadOnlyList<Vector3[]> ends, int[] choice)
    {
        var middle = Vector3.Zero;
        for (var i = 0; i < choice.Length; i++)
            middle += ends[i][choice[i]] / choice.Length;
        float spread = 0;
        for (var i = 0; i < choice.Length; i++)
            spread += Vector3.DistanceSquared(ends[i][choice[i]], middle);
        return spread;
    }
}
