using System.Diagnostics;

namespace Streethaul.Driving;

/// <summary>
/// Logs an error when a game that plays by itself stays on one screen, or behind the loading screen, for too long. A drive may take as long
/// as it likes. While <see cref="CompanyPilot"/> is switched off, nobody leaves the screens, so none is stuck.
/// </summary>
public sealed class ScreenWatch : SceneComponent
{
    /// <summary>How long the same screen may stay. This is real time, because screens wait for worker tasks.</summary>
    public TimeSpan patience = TimeSpan.FromSeconds(90);

    readonly Stopwatch unchanged = new();
    (SceneComponent? Screen, SceneComponent? Overlay, bool IsCovered) shown;

    protected override void EachFrame()
    {
        if (Game.Instance is not { initialized: true, uiOperations: var screens })
            return;
        var isCovered = UILoadingScreen.Instance is { CurrentState: not UILoadingScreen.State.Hidden };
        var now = ((SceneComponent?)screens.UI_ActiveScreen, (SceneComponent?)screens.UI_ActiveOverlay, isCovered);
        var isDriving = screens.UI_ActiveScreen is UIDriveHud && !isCovered && Host.Time.Delta > 0;
        var isPilotOff = Get<CompanyPilot>() is not { Enabled: true };
        if (now != shown || isDriving || isPilotOff || Host.IsInBackground)
            unchanged.Restart();
        shown = now;
        if (!unchanged.IsRunning || unchanged.Elapsed < patience)
            return;
        unchanged.Stop();
        Log.Error(
            $"The game is stuck on {(isCovered ? "the loading cover" : (shown.Overlay ?? shown.Screen)?.GetType().Name ?? "an empty screen")}.");
    }
}
