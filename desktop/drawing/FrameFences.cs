using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>
/// Limits how many frames the graphics card may be behind. So memory that was written for a frame can be used again after that
/// many frames, without asking the driver.
/// </summary>
sealed class FrameFences(GL gl)
{
    public const int FramesInFlight = 3;
    const ulong LongestWait = 1_000_000_000; // nanoseconds

    readonly nint[] fences = new nint[FramesInFlight];
    int current;

    /// <summary>Waits until the graphics card has finished the frame that began <see cref="FramesInFlight"/> frames ago.</summary>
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
