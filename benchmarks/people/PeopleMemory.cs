/*
 * Adds up the bytes that pedestrian systems allocate, using the costs recorded for each frame.
 * Update has to follow every measured frame on the road, because it resets the byte counts that it
 * has read. A frame is counted only if the number of people equals that of the previous update.
 */
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Measures what the systems that move and draw people allocate in frames in which none are spawned.</summary>
sealed class PeopleMemory(FrameCosts costs)
{
    /// <summary>
    /// FrameShare uses this list too, to choose the systems that it leaves out.
    /// </summary>
    static readonly string[] areas = ["Streethaul.Sim.Pedestrians", "Streethaul.Sim.Npc", "Streethaul.Sim.CrowdAnim"];

    readonly Dictionary<Type, long> bytesBySystem = [];
    readonly List<double> frames = [];
    int lastCount;

    public static bool IsAboutPeople(Type system) => Array.Exists(areas, area => system.Namespace?.StartsWith(area) == true);

    public void Update(Query people)
    {
        var count = people.Count;
        if (count == lastCount)
            Add();
        lastCount = count;
        // Frames that weren't counted are reset as well, or their bytes would end up in the next
        // one.
        foreach (var share in costs.Shares.Values)
            share.Bytes = 0;
    }

    void Add()
    {
        long sum = 0;
        foreach (var (who, share) in costs.Shares)
        {
            if (share.Bytes == 0 || who is not Type type || !IsAboutPeople(type))
                continue;
            sum += share.Bytes;
            bytesBySystem[type] = bytesBySystem.GetValueOrDefault(type) + share.Bytes;
        }
        frames.Add(sum);
    }

    public void Show()
    {
        Figures.Show("allocated by people's systems in the median frame without new people", Figures.Median(frames), 0, "B");
        Figures.Tell("  on average", frames.Average(), "B");
        // Divides by all counted frames, even those in which the system allocated nothing: 3000
        // bytes in 1000 frames show as 3 B.
        foreach (var (type, bytes) in bytesBySystem.OrderByDescending(system => system.Value).Take(5))
            Figures.Tell($"    {type.Name}", (double)bytes / frames.Count, "B");
    }
}
