namespace Streethaul.Entities;

/// <summary>
/// Runs the frame of an entity world in several parts, since the host does its own work in between: the systems before the fixed steps,
/// each fixed step before and after the physics solver, the remaining systems, and presentation.
/// </summary>
sealed class WorldFrame
{
    const float FixedDelta = 0.02f;

    internal static readonly Type[] Phases =
    [
        typeof(InitializationSystemGroup),
        typeof(SimulationSystemGroup),
        typeof(PresentationSystemGroup)
    ];

    readonly EntityWorld world;
    readonly InitializationSystemGroup initialization;
    readonly SimulationSystemGroup simulation;
    readonly PresentationSystemGroup presentation;
    readonly FixedStepSimulationSystemGroup fixedStep;
    readonly PhysicsSystemGroup physics;
    readonly Solver solver;
    readonly EndOfLoopBesidePhysics endOfLoop;
    WorldTime frameTime;
    float fixedTimeLeft;

    internal WorldFrame(EntityWorld world)
    {
        this.world = world;
        initialization = world.GetOrCreate<InitializationSystemGroup>();
        simulation = world.GetOrCreate<SimulationSystemGroup>();
        presentation = world.GetOrCreate<PresentationSystemGroup>();
        fixedStep = world.GetOrCreate<FixedStepSimulationSystemGroup>();
        physics = world.GetOrCreate<PhysicsSystemGroup>();
        solver = world.GetOrCreate<Solver>();
        endOfLoop = world.GetOrCreate<EndOfLoopBesidePhysics>();
        simulation.Add(fixedStep);
        fixedStep.Add(physics);
        physics.Add(solver);
    }

    internal void BeforeFixedSteps(float seconds, int stepsDue)
    {
        world.Entities.LoopLoad.EndFrame();
        world.StepsDue = stepsDue;
        world.Time = new WorldTime(world.Time.ElapsedTime + seconds, seconds);
        world.Run(initialization);
        simulation.UpdateBefore(fixedStep);
        frameTime = world.Time;
    }

    internal void BeforeSolver(float step)
    {
        world.FixedTime += step;
        world.Time = new WorldTime(world.FixedTime, step);
        if (!fixedStep.Enabled)
            return;
        fixedStep.UpdateBefore(physics);
        physics.UpdateBefore(solver);
    }

    internal void AfterSolver()
    {
        world.Run(endOfLoop);
        if (fixedStep.Enabled)
        {
            physics.UpdateAfter(solver);
            fixedStep.UpdateAfter(physics);
        }
        world.Time = frameTime;
    }

    internal void AfterFixedSteps()
    {
        world.Run(endOfLoop);
        simulation.UpdateAfter(fixedStep);
    }

    internal void Present() => world.Run(presentation);

    internal void RunWhole(float seconds)
    {
        fixedTimeLeft += seconds;
        // Without the addition, a rounding error could cost a step.
        var steps = (int)(fixedTimeLeft / FixedDelta + 1e-4f);
        fixedTimeLeft -= steps * FixedDelta;
        BeforeFixedSteps(seconds, steps);
        for (var i = 0; i < steps; i++)
        {
            BeforeSolver(FixedDelta);
            AfterSolver();
        }
        AfterFixedSteps();
        Present();
    }
}

/// <summary>
/// Marks the point among the physics systems at which the solver runs. This system does nothing: the host runs the solver, which also moves
/// scene objects.
/// </summary>
[RunsIn<PhysicsSystemGroup>(OrderLast = true)]
[RunsBefore<EntitiesFollowBodiesSystem>]
sealed class Solver : EntitySystem
{
    protected override void OnUpdate() { }
}

/// <summary>
/// Waits for the end of the <see cref="LoopBesidePhysics"/>. It is a system, so that the host logs errors of the loop and measures how long
/// the main thread waits.
/// </summary>
[CreatedOnRequest]
sealed class EndOfLoopBesidePhysics : EntitySystem
{
    protected override void OnUpdate() => Entities.BesidePhysics.Finish();
}
