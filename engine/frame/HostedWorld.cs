using Streethaul.Entities;

namespace Streethaul.Engine;

/// <summary>
/// The world of entities in its host's frame. While game time stands still only presentation runs, so a pause changes no entity and no
/// clock. A world that came within a frame joins in at the next one's start.
/// </summary>
sealed class HostedWorld
{
    /// <summary>Milliseconds: half of what a screen of 60 Hz gives a frame.</summary>
    const double ManyLoops = 8;

    readonly Host host;
    bool isInFrame;

    public HostedWorld(Host host, EntityWorld world)
    {
        this.host = host;
        World = world;
        world.Runner = Run;
        world.Host = host;
        world.Entities.LoopLoad.WorthSharing = ManyLoops;
    }

    public EntityWorld World { get; }

    public void BeforeFixedSteps(float seconds, int stepsDue)
    {
        isInFrame = seconds > 0;
        if (isInFrame)
            World.Frame.BeforeFixedSteps(seconds, stepsDue);
    }

    public void BeforeSolver(float step)
    {
        if (isInFrame)
            World.Frame.BeforeSolver(step);
    }

    public void AfterSolver()
    {
        if (isInFrame)
            World.Frame.AfterSolver();
    }

    public void AfterFixedSteps()
    {
        if (isInFrame)
            World.Frame.AfterFixedSteps();
        isInFrame = false;
    }

    public void Present()
    {
        var time = World.Time;
        // What glides after something else must not go on doing so in a pause.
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
