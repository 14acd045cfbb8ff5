/*
 * Checks the order in which a host runs entity systems, physics and scene components within one
 * step. Each of them adds a word to a shared list of notes, which the host offers as a service,
 * and the test compares the whole list with the expected sentence. A second step with the time
 * scale at 0 shows what still runs during a pause.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Xunit;

namespace Streethaul.Tests.Sim;

public class HostedWorldTest
{
    sealed class Notes : List<string>;

    abstract class Noting : EntitySystem
    {
        /// <summary>
        /// GetType gives the derived class, so each system notes its own name without any code of
        /// its own.
        /// </summary>
        protected override void OnUpdate() => Host.Current!.Service<Notes>()!.Add(GetType().Name);
    }

    [CreatedOnRequest] sealed class Init : Noting;
    [CreatedOnRequest] sealed class Early : Noting;
    [CreatedOnRequest] sealed class Forces : Noting;
    [CreatedOnRequest] sealed class Touched : Noting;
    [CreatedOnRequest] sealed class Late : Noting;
    [CreatedOnRequest] sealed class Shown : Noting;

    [CreatedOnRequest]
    sealed class Broken : EntitySystem
    {
        protected override void OnUpdate() => throw new InvalidOperationException("broken on purpose");
    }

    sealed class Actor : SceneComponent
    {
        protected override void FixedStep() => Host.Service<Notes>()!.Add("fixed");
        protected override void EachFrame() => Host.Service<Notes>()!.Add("frame");
    }

    [Fact]
    public void Systems_run_in_order_around_physics_and_scene_and_a_pause_stops_all_but_the_visible_ones()
    {
        using var host = new Host();
        var notes = new Notes();
        host.SetService(notes);
        host.Load("Test", s => s.Create("actor").Add<Actor>());
        host.PhysicsStep += _ => notes.Add("solver");
        var world = host.EntityWorld = Streethaul.Sim.DefaultWorldHolder.Create();
        Put<Init, Streethaul.Sim.InitGroup>();
        Put<Early, Streethaul.Sim.EarlySimulationGroup>();
        // Throws in each update and leaves no note. The expected order below thus also shows that
        // one failing system doesn't stop the rest.
        Put<Broken, Streethaul.Sim.EarlySimulationGroup>();
        Put<Forces, Streethaul.Sim.PhysicsSimGroup>();
        Put<Touched, Streethaul.Sim.FixedStepGroup>();
        Put<Late, Streethaul.Sim.SimulationGroup>();
        Put<Shown, Streethaul.Sim.BeginPresentationGroup>();

        // Long enough for two fixed steps, so "fixed Forces solver Touched" appears twice, between
        // a single Early and a single Late.
        host.Step(0.045f);
        Assert.Equal("Init Early fixed Forces solver Touched fixed Forces solver Touched Late frame Shown", string.Join(" ", notes));

        notes.Clear();
        var clock = world.Time;
        host.Time.Scale = 0;
        host.Step(0.045f);
        Assert.Equal("frame Shown", string.Join(" ", notes));
        // The clock of the world must stand still too, or systems would see time pass during the
        // pause.
        Assert.Equal(clock, world.Time);

        void Put<TSystem, TGroup>() where TSystem : EntitySystem where TGroup : SystemGroup =>
            world.GetOrCreate<TGroup>().Add(world.GetOrCreate<TSystem>());
    }
}
