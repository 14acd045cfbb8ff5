using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Finds the lanes near a place. Four tiles have tens of thousands of lanes, and a search through all of them takes half a millisecond. So
/// the lanes of a larger area are kept until roads are added or removed.
/// </summary>
sealed class LanesAround(EntityManager entities)
{
    readonly record struct Lane(int Path, Vector3 Begin, float Length);

    /// <summary>Least radius in metres of the area whose lanes are kept.</summary>
    const float Reach = 150;

    readonly Query ends = entities.Query().All<TrafficNodeComponent, LocalTransform, DynamicBuffer<PathConnectionElement>>();
    readonly List<Lane> nearLanes = [];
    Vector3 middle;

    /// <summary>The road graph's number of changes when it was searched.</summary>
    int knownChanges;

    /// <summary>Adds all lanes that may pass within the radius.</summary>
    public void Find(Vector3 center, float radius, List<int> found)
    {
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        if (graph.Changes != knownChanges || Vector3.Distance(center, middle) + radius > Reach)
            Search(graph, center, MathF.Max(Reach, radius));
        foreach (var lane in nearLanes)
            if (Vector3.Distance(lane.Begin, center) - radius < lane.Length)
                found.Add(lane.Path);
    }

    void Search(PathGraphSystem.Singleton graph, Vector3 center, float radius)
    {
        nearLanes.Clear();
        middle = center;
        knownChanges = graph.Changes;
        foreach (var chunk in ends)
        {
            var places = chunk.Read<LocalTransform>();
            var connections = chunk.Write<DynamicBuffer<PathConnectionElement>>();
            foreach (var i in chunk)
            {
                var distance = Vector3.Distance(places[i].Position, center) - radius;
                foreach (ref var connection in connections[i])
                    if (graph.Exist(connection.GlobalPathIndex)
                        && graph.GetPathData(connection.GlobalPathIndex).PathLength is var length
                        && distance < length)
                        nearLanes.Add(new(connection.GlobalPathIndex, places[i].Position, length));
            }
        }
    }
}
