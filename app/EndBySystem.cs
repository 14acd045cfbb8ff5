using System.Runtime.InteropServices;
using Streethaul.Engine;

namespace Streethaul.App;

/// <summary>
/// Saves and ends the game when the system asks it to end: after Ctrl+C, or when the user logs off, the machine is shut down or the
/// terminal is closed.
/// </summary>
sealed class EndBySystem : IDisposable
{
    /// <summary>If the game hasn't ended after this time, it hangs, and the system may end it.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    readonly Host host;
    readonly ManualResetEventSlim hasEnded = new();
    readonly PosixSignalRegistration[] signals;

    public EndBySystem(Host host)
    {
        this.host = host;
        PosixSignal[] ends = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];
        signals = Array.ConvertAll(ends, signal => PosixSignalRegistration.Create(signal, End));
    }

    /// <summary>Waits for the game, because Windows ends the program as soon as the signal is handled.</summary>
    void End(PosixSignalContext signal)
    {
        host.QuitAfterFrame();
        signal.Cancel = hasEnded.Wait(patience);
    }

    public void Dispose()
    {
        hasEnded.Set();
        foreach (var signal in signals)
            signal.Dispose();
    }
}
