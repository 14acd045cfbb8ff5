using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Lets the graphics card lag behind by a few frames at most. Whatever was written for a frame may be written over, without
/// asking the driver, when so many more have begun.
/// </summary>
sealed class FrameFences(GL gl)
{
    public const int FramesInFlight = 3;
    const ulong LongestWait = 1_000_000_000;

    readonly nint[] fences = new nint[FramesInFlight];
    int current;

    /// <summary>Waits for the frame that is so many frames old.</summary>
    public void Begin()
    {
        if (fences[current] == 0)
            return;
        gl.ClientWaitSync(fences[current], SyncObjectMask.Bit, LongestWait);
        gl.DeleteSync(fences[current]);
        fences[current] = 0;
    }

    public void End()
    {
        fences[current] = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        current = (current + 1) % FramesInFlight;
    }
}
