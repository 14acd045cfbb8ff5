/*
 * Starts a city through a bootstrap in which several parts throw on purpose, and checks that the
 * remaining parts still run in the right order. The parts and commands write words into a Notes
 * list held by the host, and that list is compared with the expected sequence. A second test runs
 * the command that waits for road sections on its own, without a bootstrap.
 */
using System.Collections;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CityBootstrapTest
{
    /// <summary>
    /// A type of its own lets the host find this list as a service, so all parts of one host write
    /// into the same diary.
    /// </summary>
    sealed class Notes : List<string>;

    class Part : InitializerBase, IPreInitializer, ILateInitializer
    {
        protected void Note(string what) => Host.ServiceOrNew<Notes>().Add(what);
        public void PreInitialize() => Note("pre");
        public override void Initialize() => Note("server");
        public override void InitClient() => Note("client");
        public void LateInitialize() => Note("late");
        public override void Dispose() => Note("disposed");
    }

    /// <summary>
    /// It stands before Part in the list of initializers, so its exceptions would keep Part from
    /// starting or from being disposed if they weren't caught.
    /// </summary>
    sealed class BrokenPart : InitializerBase
    {
        public override void Initialize() => throw new InvalidOperationException("broken on purpose");
        public override void Dispose() => throw new InvalidOperationException("broken on purpose");
    }

    sealed class Bootstrap : CityBootstrapBase
    {
        protected override void InitCommands()
        {
            // The two failing commands come first, so "filled" appears only if the bootstrap goes
            // on after each of them.
            Commands.Add(new Broken());
            Commands.Add(new BrokenRoutine(this));
            Commands.Add(new Fill(this));
        }
    }

    sealed class Broken : IBootstrapCommand
    {
        public Task Execute() => throw new InvalidOperationException("broken on purpose");
    }

    sealed class BrokenRoutine(SceneComponent source) : BootstrapRoutineCommandBase(source)
    {
        protected override IEnumerator InternalRoutine()
        {
            // Waiting a frame makes the exception come from the running routine and not from its
            // start, which is a different path from Broken.
            yield return null;
            throw new InvalidOperationException("broken on purpose");
        }
    }

    sealed class Fill(SceneComponent source) : BootstrapRoutineCommandBase(source)
    {
        protected override IEnumerator InternalRoutine()
        {
            // The delay makes the order visible: "late" may come only after this routine has
            // ended, not merely after it was started.
            yield return new WaitSeconds(0.3f);
            Host.Current!.ServiceOrNew<Notes>().Add("filled");
        }
    }

    [Theory]
    [InlineData(false, false, true, "pre server filled late disposed")]
    [InlineData(true, false, false, "pre server filled late disposed")]
    [InlineData(true, true, false, "pre client server filled late disposed")]
    [InlineData(false, true, false, "pre client filled late disposed")]
    public void A_city_starts_in_order_even_if_some_parts_fail(bool isServer, bool isClient, bool singleplayer, string expected)
    {
        using var host = new Host();
        var status = new SceneNetworkStatus();
        status.SetState(isServer, isClient, singleplayer);
        Bootstrap bootstrap = null!;
        var scene = host.Load("Town", s =>
        {
            var o = s.Create("bootstrap");
            bootstrap = o.Add<Bootstrap>(b =>
            {
                b.autoBootstrap = true;
                b.networkStatusProvider = new NetworkStatusProvider { NetworkStatus = status };
            });
            bootstrap.Initializers.AddRange([o.Add<BrokenPart>(), o.Add<Part>()]);
        });
        SceneBootstrapBase.OnEntityLoaded += static () => throw new InvalidOperationException("broken on purpose");
        var completed = 0;
        bootstrap.OnComplete += () => completed++;

        host.StepFor(0.5f);
        Assert.Equal(0, bootstrap.Progress); // the baked settings aren't there
        // The bootstrap has been waiting for this component. After half a second its progress was
        // still 0, and now it can go on.
        DefaultWorldUtils.EntityManager.Add<CullSystemConfigReference>(DefaultWorldUtils.EntityManager.Create());
        // The bootstrap has already started by itself, so this call must only leave the message
        // checked below. A real second run would write the words into the diary twice.
        bootstrap.StartInitilization();
        host.StepFor(2);

        Assert.Equal(1, bootstrap.Progress);
        Assert.Equal(2, completed);
        // The errors come from the initializer, the two commands and the event handler. A pure
        // client doesn't call Initialize, so one is missing there. The exception from Dispose
        // isn't counted, as the scene is unloaded later.
        Assert.Equal(isClient && !isServer ? 3 : 4, host.LogLines.Errors.Length);
        Assert.Equal(["SceneBootstrapBase. Warning, attempt to start bootstrap twice"], host.LogLines.Of(LogLevel.Info));
        var diary = host.ServiceOrNew<Notes>();
        host.Unload(scene);
        Assert.Equal(expected, string.Join(" ", diary));
    }

    [Fact]
    public void The_start_of_a_city_can_wait_for_the_roads_around_the_player()
    {
        using var host = new Host();
        SceneComponent source = null!;
        host.Load("Town", s => source = s.Create("bootstrap").Add<Part>());
        var world = DefaultWorldHolder.Of(host);
        var entities = world.Entities;
        entities.Add(entities.Create(), new RoadStreamingConfigReference { Config = new() { StreamingIsEnabled = true } });
        entities.Create(ComponentType.Of<CullPointTag>(), ComponentType.Of<LocalToWorld>());
        Entity near = AddSection(x: 0), far = AddSection(x: 500);
        var loaded = new RoadSectionLoadedCommand(world, source).Execute();
        // The far section is loaded first and must not end the wait, even after 20 frames. Only
        // the near one, which surrounds the cull point at the origin, completes the task.
        foreach (var section in new[] { far, near })
        {
            entities.SetEnabled<IsSectionLoaded>(section, true);
            for (var frame = 0; frame < 20; frame++)
                host.Step(0.02f);
            Assert.Equal(section == near, loaded.IsCompleted);
        }

        Entity AddSection(float x)
        {
            var section = entities.Create(ComponentType.Of<RoadSectionData>());
            entities.Add(section, new SectionMetadata { Bounds = new(new(x, 0, 0), new(100, 10, 100)) });
            // The component is present but disabled, which stands for a section that is known and
            // not yet loaded.
            entities.AddDisabled<IsSectionLoaded>(section);
            return section;
        }
    }
}
