namespace Streethaul.Sim.Samples.Demos;

/// <summary>Moves a camera's rig over the map.</summary>
public abstract class CameraRigMover : SceneComponent
{
    /// <summary>Null for no limit.</summary>
    public CameraMapBounds? mapBounds;
    public SceneObject originCameraObject = null!;
    public bool showSceneOrigin;

    /// <summary>A move across the border isn't made at all.</summary>
    protected void ChangeOriginPos(Vector3 offset)
    {
        Vector3 target = originCameraObject.Transform.Position + offset;
        if (mapBounds?.IsAvailable(target) ?? true)
            originCameraObject.Transform.Position = target;
    }

    protected override void EachFrame()
    {
        if (showSceneOrigin)
            DebugDraw.Sphere(originCameraObject.Transform.Position, 5, Color.White);
    }
}
