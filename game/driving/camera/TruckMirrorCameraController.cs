namespace Streethaul.Driving;

/// <summary>Draws the side mirrors every few frames, and only while somebody can see them.</summary>
public sealed class TruckMirrorCameraController : SceneComponent
{
    public Texture? mirrorLeft, mirrorRight;
    public Camera? leftCamera, rightCamera;

    /// <summary>Frames left out between two pictures.</summary>
    public int renderCount = 2;
    public int r;

    /// <summary>Null always draws.</summary>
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
