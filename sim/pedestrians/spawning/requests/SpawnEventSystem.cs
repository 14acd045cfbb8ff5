namespace Streethaul.Sim.Pedestrians;

/// <summary>Disables the spawn event of each pedestrian after one frame.</summary>
[CreatedOnRequest]
[RunsIn<SpawnerGroup>]
[RunsBefore<PedestrianEntitySpawnerSystem>]
public sealed class SpawnEventSystem : EntitySystem
{
    Query newPedestrians = null!;

    protected override void OnCreate()
    {
        newPedestrians = Entities.Query().All<SpawnEventTag>();
        RunsOnlyWith(newPedestrians);
    }

    protected override void OnUpdate() => newPedestrians.SetEnabled<SpawnEventTag>(false);
}
