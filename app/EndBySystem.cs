using System.Runtime.InteropServices;
using Streethaul.Desktop;
using Streethaul.Engine;

namespace Streethaul.App;

/// <summary>
/// Saves and ends the game when the system asks it to end: after Ctrl+C, or when the user logs off, the machine is shut down or the
/// terminal is closed. It also saves it when the display goes away.
/// </summary>
sealed class EndBySystem : IDisposable
{
    /// <summary>If the game hasn't ended after this time, it hangs, and the system may end it.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    readonly Host host;
    readonly ManualResetEventSlim hasEnded = new();
    readonly PosixSignalRegistration[] signals;
    readonly int mainThread = Environment.CurrentManagedThreadId;

    public EndBySystem(Host host)
    {
        this.host = host;
        PosixSignal[] ends = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];
        signals = Array.ConvertAll(ends, signal => PosixSignalRegistration.Create(signal, End));
        LostDisplay.Watch(EndWithoutDisplay);
    }

    /// <summary>Waits for the game, because Windows ends the program as soon as the signal is handled.</summary>
    void End(PosixSignalContext signal)
    {
        host.QuitAfterFrame();
        signal.Cancel = hasEnded.Wait(patience);
    }

    /// <summary>The main thread can't end its frame, since the program ends as soon as it returns from here.</summary>
    void EndWithoutDisplay()
    {
        Log.Warning("The display is gone, so the game ends.");
        host.Input.Devices = null;
        if (Environment.CurrentManagedThreadId == mainThread)
            host.Quit();
        else
        {
            host.QuitAfterFrame();
            hasEnded.Wait(patience);
        }
    }

    public void Dispose()
    {
        hasEnded.Set();
        foreach (var signal in signals)
            signal.Dispose();
    }
}
