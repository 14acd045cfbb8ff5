using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Keeps a camera at a constant height above the ground, which is flat everywhere.</summary>
public sealed class SetCameraHeight : SceneComponent
{
    /// <summary>Any camera of the scene if none is set.</summary>
    public Camera? _referenceCamera;

    /// <summary>In metres.</summary>
    public float _cameraOffset = 100;

    protected override void FirstFrame() => _referenceCamera ??= Host.FindAll<Camera>().FirstOrDefault();

    protected override void EachFrame()
    {
        if (_referenceCamera is { IsDestroyed: false, Transform: var camera })
            camera.Position = camera.Position.OnGround() + new Vector3(0, _cameraOffset, 0);
    }
}
