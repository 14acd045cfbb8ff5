namespace Streethaul.Sim.Pedestrians;

/// <summary>Disables the spawn event of each pedestrian after one frame.</summary>
[CreatedOnRequest]
[RunsIn<SpawnerGroup>]
[RunsBefore<PedestrianEntitySpawnerSystem>]
public sealed class SpawnEventSystem : EntitySystem
{
    Query newcomers = null!;

    protected override void OnCreate()
    {
        newcomers = Entities.Query().All<SpawnEventTag>();
        RunsOnlyWith(newcomers);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in newcomers)
        {
            var isNew = chunk.Enabled<SpawnEventTag>();
            foreach (int i in chunk)
                isNew[i] = false;
        }
    }
}
