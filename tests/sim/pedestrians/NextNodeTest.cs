using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Pedestrians come from the south to a node from which they can go on to three others, or back.</summary>
public class NextNodeTest
{
    readonly PeopleWorld world = new();

    EntityManager Entities => world.Entities;

    [Fact]
    public void Pedestrians_turn_back_only_if_every_other_node_is_full()
    {
        Entity from = AddNode(0, -10), here = AddNode(0, 0), behind = AddNode(1, -4), left = AddNode(-5, 1), ahead = AddNode(1, 9);
        foreach (var next in (Entity[])[from, behind, left, ahead])
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, here, next, weight: 1, checkDuplicates: false);
        Assert.Equal([left, ahead], ChosenFrom(from, here));
        Fill(left);
        Assert.Equal([ahead], ChosenFrom(from, here));
        Fill(ahead);
        Assert.Equal([behind], ChosenFrom(from, here));
        Fill(behind);
        Assert.Equal([from], ChosenFrom(from, here));
    }

    /// <summary>Frightened people used to run to and fro between a danger and a dead end.</summary>
    [Fact]
    public void Frightened_pedestrians_avoid_dead_ends()
    {
        Entity from = AddNode(0, -10), here = AddNode(0, 0), deadEnd = AddNode(1, 9), corner = AddNode(-5, 1);
        foreach (var next in (Entity[])[from, deadEnd, corner])
        {
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, here, next, weight: 1, checkDuplicates: false);
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, next, here, weight: 1, checkDuplicates: false);
        }
        PedestrianNodeEntityUtils.AddConnectedEntity(Entities, corner, from, weight: 1, checkDuplicates: false);
        Assert.Equal([deadEnd, corner], ChosenFrom(from, here));
        Entities.Add<ScaryRunningTag>(here); // which also stands for the pedestrian
        Assert.Equal([corner], ChosenFrom(from, here));
    }

    /// <summary>
    /// Lets thousands of pedestrians choose the next node. Returns all nodes that were chosen, in the order in which the test has added
    /// them.
    /// </summary>
    Entity[] ChosenFrom(Entity from, Entity here)
    {
        var chosen = new HashSet<Entity>();
        for (var second = 0; second < 3000; second++)
        {
            var destination = new DestinationComponent
            {
                Value = PlaceOf(here),
                PreviousDestination = PlaceOf(from),
                DestinationNode = here,
                PreviuosDestinationNode = from,
            };
            var next = new NextStateComponent();
            ProcessDefaultNodeSystem.Process(
                Entities, new DestinationConfig(), second, here, ref destination, ref next, PlaceOf(here), PedestrianGroupComponent.All);
            chosen.Add(destination.DestinationNode);
        }
        return [.. chosen.OrderBy(node => node.Index)];
    }

    Entity AddNode(float x, float z)
    {
        var node = Entities.Create();
        Entities.Add(node, new NodeSettingsComponent { AllowedGroups = PedestrianGroupComponent.All });
        Entities.Add(node, new NodeCapacityComponent { MaxAvailableCount = 1, CurrentCount = 1 });
        Entities.Add(node, new LocalToWorld { Value = Matrix4x4.CreateTranslation(x, 0, z) });
        Entities.Add(node, new DynamicBuffer<NodeConnectionDataElement>());
        return node;
    }

    void Fill(Entity node) => Entities.Write<NodeCapacityComponent>(node).CurrentCount = 0;

    Vector3 PlaceOf(Entity node) => Entities.Read<LocalToWorld>(node).Position;
}
