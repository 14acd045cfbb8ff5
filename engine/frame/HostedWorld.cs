using Streethaul.Entities;

namespace Streethaul.Engine;

/// <summary>
/// Updates the world of entities within its host's frames. While the game is paused, only the systems for presentation run, so no entity
/// and no clock changes. If a world is set in the middle of a frame, its other systems begin in the next one.
/// </summary>
sealed class HostedWorld
{
    /// <summary>
    /// If the loops of a frame take longer than this, in milliseconds, several threads share them. It is half a frame at 60 Hz.
    /// </summary>
    const double SharingThreshold = 8;

    readonly Host host;
    bool updatesInFrame;

    public HostedWorld(Host host, EntityWorld world)
    {
        this.host = host;
        World = world;
        world.Runner = Run;
        world.Host = host;
        world.Entities.LoopLoad.WorthSharing = SharingThreshold;
    }

    public EntityWorld World { get; }

    public void BeforeFixedSteps(float seconds, int stepsDue)
    {
        updatesInFrame = seconds > 0;
        if (updatesInFrame)
            World.Frame.BeforeFixedSteps(seconds, stepsDue);
    }

    public void BeforeSolver(float step)
    {
        if (updatesInFrame)
            World.Frame.BeforeSolver(step);
    }

    public void AfterSolver()
    {
        if (updatesInFrame)
            World.Frame.AfterSolver();
    }

    public void AfterFixedSteps()
    {
        if (updatesInFrame)
            World.Frame.AfterFixedSteps();
        updatesInFrame = false;
    }

    public void Present()
    {
        var time = World.Time;
        // Some presentation systems move one object smoothly behind another. They must stop during a pause.
        if (host.Time.Delta == 0)
            World.Time = time with { DeltaTime = 0 };
        World.Frame.Present();
        World.Time = time;
    }

    /// <summary>An error in one system is logged with its name and does not stop the frame.</summary>
    void Run(EntitySystem system)
    {
        try
        {
            system.Update();
        }
        catch (Exception e)
        {
            Log.Error($"{system.GetType().Name} failed: {e}");
        }
        host.Watch?.Done(system.GetType());
    }
}
