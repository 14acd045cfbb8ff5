namespace Streethaul.Driving;

/// <summary>Draws the side mirrors every few frames, and only while they are in view.</summary>
public sealed class TruckMirrorCameraController : SceneComponent
{
    public Texture? mirrorLeft, mirrorRight;
    public Camera? leftCamera, rightCamera;

    /// <summary>Number of frames skipped between two pictures.</summary>
    public int renderCount = 2;
    public int r; // frames since the last picture

    /// <summary>Tells whether the mirrors are in view. Without it they are always drawn.</summary>
    public Func<bool>? IsSeen;

    protected override void EachFrame()
    {
        if (IsSeen?.Invoke() == false)
            return;
        if (r < renderCount)
        {
            r++;
            return;
        }
        r = 0;
        leftCamera?.DrawOnce();
        rightCamera?.DrawOnce();
    }
}
