namespace Streethaul.Sim.Culling;

/// <summary>Copies the main camera's view for the culling systems. If there is no camera at the start, it disables itself.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>(OrderFirst = true)]
public sealed class InitCameraCullingSystem : SimpleSystemBase
{
    Camera? mainCamera;
    Entity cameraEntity;

    protected override void OnStartRunning()
    {
        mainCamera = Camera.Main;
        if (mainCamera is not null)
            cameraEntity = Entities.Create(ComponentType.Of<CameraData>());
        else
        {
            Log.Error("InitCameraCullingSystem. Main camera not found. Make sure that your main camera has the 'MainCamera' tag.");
            Enabled = false;
        }
    }

    protected override void OnUpdate()
    {
        if (!mainCamera.Exists())
            mainCamera = Camera.Main;
        if (mainCamera is not null && Entities.Exists(cameraEntity))
            Entities.Write<CameraData>(cameraEntity) = CameraData.Of(mainCamera);
    }
}
