namespace Streethaul.Sim.Traffic;

/// <summary>Reports each car that was requested with <see cref="TrafficCustomInitType.UserCallback"/> as soon as it exists.</summary>
[CreatedOnRequest]
[RunsIn<BeginSimulationGroup>(OrderFirst = true)]
public sealed class TrafficSpawnerCallbackSystem : SimpleSystemBase
{
    readonly List<Entity> entities = [];
    Query spawned = null!;

    public event Action<Entity> OnSpawn = static _ => { };

    public static TrafficSpawnerCallbackSystem RegisterSystem() =>
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemManaged<TrafficSpawnerCallbackSystem>(ignoreDuplicate: true);

    protected override void OnCreate() => RunsOnlyWith(spawned = Entities.Query().All<TrafficSpawnCallbackTag>());

    protected override void OnUpdate()
    {
        foreach (var chunk in spawned)
        {
            var tags = chunk.Enabled<TrafficSpawnCallbackTag>();
            foreach (var i in chunk)
            {
                tags[i] = false;
                entities.Add(chunk.Entities[i]);
            }
        }
        foreach (var entity in entities)
            OnSpawn(entity);
        entities.Clear();
    }
}
