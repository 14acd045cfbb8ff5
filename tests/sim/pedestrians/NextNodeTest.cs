using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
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
        Entity from = AddNode(0, -100), here = AddNode(0, 0), behind = AddNode(10, -40), left = AddNode(-50, 10), ahead = AddNode(10, 90);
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

    /// <summary>
    /// People used to turn round on the few metres of pavement behind a crosswalk, and frightened ones ran to and fro there.
    /// </summary>
    [Fact]
    public void Pedestrians_avoid_paths_that_soon_end()
    {
        Entity from = AddNode(0, -100), here = AddNode(0, 0), corner = AddNode(-50, 10), house = AddNode(5, 1, PedestrianNodeType.House);
        Entity stub = AddNode(-1, 4), endOfStub = AddNode(-1, 8), endOfStreet = AddNode(1, 30);
        var meeting = AddNode(2, 20, PedestrianNodeType.TalkArea);
        Link(here, from, corner, house, stub, endOfStreet, meeting);
        Link(stub, endOfStub);
        Link(corner, from);
        Assert.Equal([corner, house, endOfStreet, meeting], ChosenFrom(from, here));
        Entities.Add<ScaryRunningTag>(here); // which also stands for the pedestrian
        Assert.Equal([corner, house], ChosenFrom(from, here));
    }

    void Link(Entity node, params Entity[] others)
    {
        foreach (var other in others)
        {
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, node, other, weight: 1, checkDuplicates: false);
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, other, node, weight: 1, checkDuplicates: false);
        }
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

    Entity AddNode(float x, float z, PedestrianNodeType type = PedestrianNodeType.Default)
    {
        var node = Entities.Create();
        Entities.Add(node, new NodeSettingsComponent { AllowedGroups = PedestrianGroupComponent.All, NodeType = type });
        Entities.Add(node, new NodeCapacityComponent { MaxAvailableCount = 1, CurrentCount = 1 });
        Entities.Add(node, new LocalToWorld { Value = Matrix4x4.CreateTranslation(x, 0, z) });
        Entities.Add(node, new DynamicBuffer<NodeConnectionDataElement>());
        return node;
    }

    void Fill(Entity node) => Entities.Write<NodeCapacityComponent>(node).CurrentCount = 0;

    Vector3 PlaceOf(Entity node) => Entities.Read<LocalToWorld>(node).Position;
}
