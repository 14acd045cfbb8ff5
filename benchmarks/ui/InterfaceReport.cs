using System.Diagnostics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>
/// Measures the screens alone. They may take 3 % of a frame at 60 frames a second, and allocate memory in one frame of a hundred.
/// </summary>
static class InterfaceReport
{
    const float FrameSeconds = 1 / 60f;
    const double MostMilliseconds = 0.03 * 1000 / 60;
    const int Frames = 3000;

    public static void Run()
    {
        using var host = new Host();
        Fonts.Load(host);
        Servers.Connect(host);
        GameTables.AddTo(host);
        host.Load("Interface", static s =>
        {
            s.Create(InterfaceRoot.Screens);
            s.Create("Game").Add<Game>();
        });
        Wait(host, 1);
        var cache = Game.Instance.Player.playerCacheData;
        while (cache.missionValidationRunning)
        {
            host.Step(FrameSeconds);
            Thread.Sleep(1);
        }
        cache.currentActiveCameraMode = eTruckCameraMode.Backview;
        Open(host, eUIType.DriveHud);
        Measure(host, "in a standing truck", static _ => { });
        var speed = TruckSpeedEvents.Of(host);
        Measure(host, "driving, with speed and distance changing ten times a second", i =>
        {
            if (i % 6 != 0)
                return;
            speed.Constant?.Invoke(i / 6 % 90, 0.05f);
            cache.remainingMeters = 4000 - i;
            cache.destinationPointerZangle = i % 360;
        });
        Game.Instance.uiOperations.UI_CloseElement(eUIType.DriveHud);
        Open(host, eUIType.Settings);
        Measure(host, "a menu", static _ => { });
        Game.Instance.uiOperations.UI_CloseElement(eUIType.Settings);
        Open(host, eUIType.GarageHud);
        Open(host, eUIType.Jobs);
        Measure(host, "the list of jobs", static _ => { });
    }

    static void Open(Host host, eUIType type)
    {
        Game.Instance.uiOperations.UI_ShowElement(type, false);
        Wait(host, 2);
    }

    static void Wait(Host host, float seconds)
    {
        for (var time = 0f; time < seconds; time += FrameSeconds)
            host.Step(FrameSeconds);
    }

    /// <summary>
    /// Measures frames in which the given change is made. Now and then a list or the glyph cache may still grow, so the report counts the
    /// frames that allocate memory, not the memory.
    /// </summary>
    static void Measure(Host host, string what, Action<int> change)
    {
        Play(host, change);
        var start = Stopwatch.GetTimestamp();
        var allocating = Play(host, change);
        Figures.Show(what, Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames, MostMilliseconds, "ms");
        Figures.Show(what + ": frames that allocate memory", 100.0 * allocating / Frames, 1, "%");
    }

    static int Play(Host host, Action<int> change)
    {
        var allocating = 0;
        for (var i = 0; i < Frames; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            change(i);
            host.Step(FrameSeconds);
            if (GC.GetAllocatedBytesForCurrentThread() > before)
                allocating++;
        }
        return allocating;
    }
}
