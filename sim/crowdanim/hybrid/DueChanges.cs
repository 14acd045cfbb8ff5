using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Finds the pedestrians whose scene object may change now.</summary>
static class DueChanges
{
    /// <summary>
    /// Fills the list with the pedestrians whose last change is long enough ago, and notes the time of this one. The caller makes the
    /// changes after this loop, because enabling and disabling scene objects may change entities.
    /// </summary>
    public static void Collect(Query people, float now, float leastSeconds, List<Entity> due)
    {
        due.Clear();
        foreach (var chunk in people)
        {
            var settings = chunk.Write<PedestrianCommonSettings>();
            foreach (var i in chunk)
            {
                if (now - settings[i].LoadSkinTimestamp < leastSeconds)
                    continue;
                settings[i].LoadSkinTimestamp = now;
                due.Add(chunk.Entities[i]);
            }
        }
    }
}
