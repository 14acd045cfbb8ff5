/*
 * Creates the light entities of a junction when its piece is added and destroys them when it is
 * removed, keeping them by segment instance so that other code can ask for the light of a group.
 */
namespace Streethaul.Sim.Roads.Runtime;

/// <summary>The traffic lights of runtime junctions, one entity for each light group.</summary>
sealed class RoadLights(EntityManager entities)
{
    const int MostGroups = 4;

    readonly Dictionary<RuntimeSegmentCustom, Entity[]> lights = new(ReferenceEqualityComparer.Instance);
    int crossroadIndex;

    public void Add(RuntimeSegmentCustom segment)
    {
        if (!segment.TrafficLightEnabled || segment.LightStateContainer is not { } cycles)
            return;
        if (cycles.LightCount > MostGroups)
            throw new InvalidOperationException($"Light container can contain only {MostGroups} lights");
        // The counter only rises, so a junction added after another was removed still gets a new
        // index.
        segment.CrossroadIndex = crossroadIndex++;
        var groups = new Entity[cycles.LightCount];
        for (var i = 0; i < groups.Length; i++)
            groups[i] = RuntimeRoadManagerBase.CreateLightEntity(
                entities,
                cycles.GetStates(i)!,
                segment.CrossroadIndex,
                segment.CrossroadID,
                i);
        lights.Add(segment, groups);
    }

    public void Remove(RuntimeSegmentCustom segment)
    {
        if (!lights.Remove(segment, out var groups))
            return;
        foreach (var light in groups)
            entities.Destroy(light);
    }

    public bool Has(RuntimeSegmentCustom segment) => lights.ContainsKey(segment);

    /// <summary>
    /// The cast to uint turns a negative group into a huge number, so one comparison rejects both
    /// -1 and a group past the end.
    /// </summary>
    public Entity TryToGetLightEntity(RuntimeSegmentCustom segment, int group) =>
        lights.TryGetValue(segment, out var groups) && (uint)group < (uint)groups.Length ? groups[group] : Entity.Null;
}
