namespace Streethaul.Sim.Samples;

/// <summary>Shakes the camera if a car explodes near the player.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class CameraShakeEventSystem : BeginSimulationSystemBase
{
    const float MAX_SHAKE_DISTANCE_SQ = 225;

    Query playerQuery = null!, events = null!;
    CameraController? cameraController;

    public void Initialize(CameraController cameraController) => this.cameraController = cameraController;

    protected override void OnCreate()
    {
        base.OnCreate();
        playerQuery = Entities.Query().All<PlayerTag, LocalTransform>();
        events = Entities.Query().All<CameraShakeEventData>();
        RunsOnlyWith(playerQuery);
        RunsOnlyWith(events);
    }

    protected override void OnUpdate()
    {
        // While the player gets into a car, both his character and the car have the tag. Either position will do.
        var player = Entities.Read<LocalTransform>(playerQuery.ToArray()[0]).Position;
        foreach (var chunk in events)
        {
            var explosions = chunk.Read<CameraShakeEventData>();
            foreach (var i in chunk)
            {
                if (Vector3.DistanceSquared(player, explosions[i].Position) < MAX_SHAKE_DISTANCE_SQ)
                    cameraController?.ActivateShake();
                GetCommandBuffer().Destroy(chunk.Entities[i]);
            }
        }
    }
}
