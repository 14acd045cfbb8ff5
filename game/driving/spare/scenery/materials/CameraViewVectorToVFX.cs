/*
 * Hands the main camera's forward direction to a property block, and logs an error instead if the
 * block or the camera is missing.
 */
using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Passes the main camera's view direction to a visual effect in every fourth frame.</summary>
public sealed class CameraViewVectorToVFX : SceneComponent
{
    const int EveryFrames = 4;

    public PropertyBlock? visualEffect;
    public string vector3Property = "MyVector3Property";

    int frames;

    protected override void EachFrame()
    {
        // The counter rises before the test, so the first update comes in the fourth frame (4 % 4
        // = 0).
        if (++frames % EveryFrames != 0)
            return;
        if (visualEffect is null)
            Log.Error($"'{Object.Name}' has no visual effect to tell the camera's direction.");
        else if (Camera.Main is not { } camera)
            Log.Error("Main Camera not found in the scene!");
        else
            visualEffect.SetVector(vector3Property, new Vector4(camera.Transform.Forward, 0));
    }
}
