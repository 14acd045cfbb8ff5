/*
 * Creates a default world and writes its three top groups, with all groups and command buffer
 * systems nested in them, as an indented text that must equal Frame. Add walks the tree from the
 * top and collects the lines, so both the nesting and the order of the members count.
 */
using Streethaul.Entities;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class FrameGroupsTest
{
    /// <summary>The whole frame is compared as a text, so that a changed order shows in review.</summary>
    [Fact]
    public void The_groups_of_a_frame_run_in_this_order()
    {
        using var world = DefaultWorldHolder.Create();
        var lines = new List<string>();
        foreach (var phase in new SystemGroup[]
            {
                world.GetOrCreate<InitializationSystemGroup>(),
                world.GetOrCreate<SimulationSystemGroup>(),
                world.GetOrCreate<PresentationSystemGroup>()
            })
            Add(phase, 0);
        Assert.Equal(Frame, string.Join("\n", lines));

        void Add(EntitySystem system, int depth)
        {
            // Ordinary systems are left out, so adding one doesn't change the text, while a new,
            // moved or renamed group does. The name is written before the members are visited,
            // which puts each parent above its children.
            if (system is SystemGroup or CommandBufferSystem)
                lines.Add(new string(' ', depth * 2) + system.GetType().Name);
            if (system is not SystemGroup group)
                return;
            foreach (var member in group.Members)
                Add(member, depth + 1);
        }
    }

    /// <summary>
    /// Each level is indented by two spaces, as in Add. The indentation of the closing quotes is
    /// cut from every line. The line breaks are those of the source file, so it has to be saved
    /// with plain line feeds to match the joined lines.
    /// </summary>
    const string Frame =
        """
        InitializationSystemGroup
          InitGroup
            BeforeDestroyGroup
            DestroyGroup
            DummyGroup
          BeginInitialization
          LateInitGroup
            MainThreadInitGroup
            SpawnerGroup
          EndInitialization
          BeforeRigvoFixedStepGroup
        SimulationSystemGroup
          BeginSimulationGroup
            EarlySceneSyncGroup
            SceneSyncGroup
            StructuralSystemGroup
              StructuralInitGroup
              MainThreadEventGroup
              TrafficProcessNodeGroup
              MainThreadEventPlaybackGroup
              TrafficAreaSimulationGroup
              CleanupGroup
              MainThreadLateGroup
          BeginSimulation
          EarlySimulationGroup
            PreEarlyJobGroup
              CullSimulationGroup
              EarlyEventGroup
              HashMapGroup
            EarlyJobGroup
              NavSimulationGroup
          FixedStepSimulationSystemGroup
            PhysicsSimGroup
            PhysicsSystemGroup
              RaycastGroup
            PhysicsTriggerGroup
            FixedStepGroup
              PedestrianFixedSimulationGroup
              TrafficFixedUpdateGroup
          BeforeTransformGroup
          TransformSystemGroup
          SimulationGroup
            TrafficSimulationGroup
            TrafficInputGroup
            CarSimulationGroup
          LateSimulationSystemGroup
            LateSimulationGroup
              TrafficLateSimulationGroup
              LateEventGroup
          EndSimulation
        PresentationSystemGroup
          BeginPresentationGroup
          BeginPresentation
        """;
}
