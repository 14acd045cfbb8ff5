namespace Streethaul.Sim.Traffic;

/// <summary>Reports each car that was requested with <see cref="TrafficCustomInitType.UserCallback"/> as soon as it exists.</summary>
[CreatedOnRequest]
[RunsIn<BeginSimulationGroup>(OrderFirst = true)]
public sealed class TrafficSpawnerCallbackSystem : SimpleSystemBase
{
    Query spawned = null!;

    public event Action<Entity>? OnSpawn;

    public static TrafficSpawnerCallbackSystem RegisterSystem() =>
        DefaultWorldUtils.DefaultWorld.CreateAndAddSystemManaged<TrafficSpawnerCallbackSystem>(ignoreDuplicate: true);

    protected override void OnCreate() => RunsOnlyWith(spawned = Entities.Query().All<TrafficSpawnCallbackTag>());

    protected override void OnUpdate()
    {
        foreach (var car in spawned.ToArray())
        {
            // A listener may have removed the car.
            if (!Entities.Exists(car))
                continue;
            Entities.SetEnabled<TrafficSpawnCallbackTag>(car, false);
            Listeners.Tell(OnSpawn, "new cars", listener => listener(car));
        }
    }
}
