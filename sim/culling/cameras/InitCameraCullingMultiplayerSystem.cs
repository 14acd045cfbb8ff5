namespace Streethaul.Sim.Culling;

/// <summary>Passes the view of each cull point's camera to the culling systems. A destroyed camera's last view remains.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>(OrderFirst = true)]
public sealed class InitCameraCullingMultiplayerSystem : SimpleSystemBase
{
    Query cameras = null!;

    protected override void OnCreate() => cameras = Entities.Query().All<CameraDataRef, CameraData>();

    protected override void OnUpdate()
    {
        foreach (var chunk in cameras)
        {
            var references = chunk.Read<CameraDataRef>();
            var views = chunk.Write<CameraData>();
            foreach (var i in chunk)
                if (references[i].CameraRef is { IsDestroyed: false } camera)
                    views[i] = CameraData.Of(camera);
        }
    }
}
