using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Finds the lanes near a place. Four tiles have ten thousands, and going through all
/// of them takes milliseconds: so it keeps a wider choice for a second.
/// </summary>
sealed class LanesAround(EntityManager entities)
{
    readonly record struct Lane(int Path, Vector3 Begin, float Length);

    /// <summary>Metres round the place for which the choice was made.</summary>
    const float Reach = 150;

    /// <summary>Seconds after which there may be new streets.</summary>
    const float GoodFor = 1;

    readonly Query ends = entities.Query().All<TrafficNodeComponent, LocalTransform, DynamicBuffer<PathConnectionElement>>();
    readonly List<Lane> choice = [];
    Vector3 middle;
    double chosen;

    /// <summary>Adds all that may lead by within the radius.</summary>
    public void Find(Vector3 center, float radius, double now, List<int> found)
    {
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        if (choice.Count == 0 || now - chosen >= GoodFor || Vector3.Distance(center, middle) + radius > Reach)
        {
            Choose(graph, center, MathF.Max(Reach, radius));
            chosen = now;
        }
        foreach (var lane in choice)
            if (Vector3.Distance(lane.Begin, center) - radius < lane.Length && graph.Exist(lane.Path))
                found.Add(lane.Path);
    }

    void Choose(PathGraphSystem.Singleton graph, Vector3 center, float radius)
    {
        choice.Clear();
        middle = center;
        foreach (var chunk in ends)
        {
            var places = chunk.Read<LocalTransform>();
            var ways = chunk.Write<DynamicBuffer<PathConnectionElement>>();
            foreach (int i in chunk)
            {
                float distance = Vector3.Distance(places[i].Position, center) - radius;
                foreach (ref var way in ways[i])
                    if (graph.Exist(way.GlobalPathIndex)
                        && graph.GetPathData(way.GlobalPathIndex).PathLength is var length
                        && distance < length)
                        choice.Add(new(way.GlobalPathIndex, places[i].Position, length));
            }
        }
    }
}
