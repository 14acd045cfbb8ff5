namespace Streethaul.Sim.Samples.Demos;

/// <summary>Base of the components that move the camera over the map.</summary>
public abstract class CameraRigMover : SceneComponent
{
    /// <summary>Limits the camera's position. Null for no limit.</summary>
    public CameraMapBounds? mapBounds;
    public SceneObject originCameraObject = null!;
    public bool showSceneOrigin;

    /// <summary>Moves the camera, unless it would leave the map.</summary>
    protected void ChangeOriginPos(Vector3 offset)
    {
        var target = originCameraObject.Transform.Position + offset;
        if (mapBounds?.IsAvailable(target) ?? true)
            originCameraObject.Transform.Position = target;
    }

    protected override void EachFrame()
    {
        if (showSceneOrigin)
            DebugDraw.Sphere(originCameraObject.Transform.Position, 5, Color.White);
    }
}
