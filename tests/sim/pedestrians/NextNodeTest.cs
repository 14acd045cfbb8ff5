/*
 * Checks which node a pedestrian picks next when he arrives at a junction. Each test builds a
 * small graph with AddNode and connections, may block nodes with Fill, and then lets ChoicesFrom
 * call ProcessDefaultNodeSystem.Process thousands of times for the same arrival. ChosenFrom
 * reduces the results to the set of nodes that were picked at all, while the test of weights
 * counts them. The world is never stepped, so nothing changes between the calls but the passed
 * time value, and what a test writes to the nodes holds until it writes again.
 */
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
    /// <summary>
    /// Must be large enough that a permitted node practically never fails to appear in ChosenFrom,
    /// and that measured shares stay close to the weights.
    /// </summary>
    const int Choices = 3000;

    readonly PeopleWorld world = new();

    EntityManager Entities => world.Entities;

    /// <summary>
    /// He walks north, so behind at z = -4 lies on the side he comes from, though it isn't the node
    /// he left. The nodes are filled one by one to show the order of preference: onward, then
    /// behind, then back to from.
    /// </summary>
    [Fact]
    public void Pedestrians_turn_back_only_if_every_other_node_is_full()
    {
        Entity from = AddNode(0, -10), here = AddNode(0, 0), behind = AddNode(1, -4), left = AddNode(-5, 1), ahead = AddNode(1, 9);
        foreach (var next in (Entity[])[from, behind, left, ahead])
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, here, next, weight: 1, checkDuplicates: false);
        // The expected nodes are listed in the order of their creation, because ChosenFrom sorts
        // by index.
        Assert.Equal([left, ahead], ChosenFrom(from, here));
        Fill(left);
        Assert.Equal([ahead], ChosenFrom(from, here));
        Fill(ahead);
        Assert.Equal([behind], ChosenFrom(from, here));
        Fill(behind);
        Assert.Equal([from], ChosenFrom(from, here));
    }

    /// <summary>
    /// A weight of 0 doesn't close a node: left is never picked while ahead has room, but still
    /// comes before from, whose weight is 1.
    /// </summary>
    [Fact]
    public void Pedestrians_choose_a_node_without_weight_before_they_turn_back()
    {
        Entity from = AddNode(0, -10), here = AddNode(0, 0), left = AddNode(-5, 1), ahead = AddNode(1, 9);
        foreach (var (node, weight) in new[] { (from, 1f), (left, 0f), (ahead, 1f) })
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, here, node, weight, checkDuplicates: false);
        Assert.Equal([ahead], ChosenFrom(from, here));
        Fill(ahead);
        Assert.Equal([left], ChosenFrom(from, here));
        Fill(left);
        Assert.Equal([from], ChosenFrom(from, here));
    }

    [Fact]
    public void Pedestrians_may_turn_back_if_the_settings_allow_it()
    {
        Entity from = AddNode(0, -10), here = AddNode(0, 0), behind = AddNode(1, -4), ahead = AddNode(1, 9);
        Link(here, from, behind, ahead);
        // Without the rule against the previous destination, both from and behind are picked while
        // ahead still has room.
        Assert.Equal([from, behind, ahead], ChosenFrom(from, here, new DestinationConfig { IgnorePreviousDst = false }));
    }

    /// <summary>People used to pass benches that lay behind them, and never went to a spot close by.</summary>
    [Fact]
    public void Pedestrians_choose_benches_and_spots_nearby_as_often_as_their_weights_say()
    {
        Entity from = AddNode(0, -100), here = AddNode(0, 0), street = AddNode(0, 90);
        Entity bench = AddNode(3, -8, PedestrianNodeType.Sit), spot = AddNode(-8, 0);
        // The node he comes from is left out, so its weight of 5 must not count. The others add up
        // to 10, which gives shares of 0.1 for the street, 0.2 for the bench and 0.7 for the spot.
        // If from counted, the street would get 1/15.
        foreach (var (node, weight) in new[] { (from, 5f), (street, 1f), (bench, 2f), (spot, 7f) })
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, here, node, weight, checkDuplicates: false);
        PedestrianNodeEntityUtils.AddConnectedEntity(Entities, spot, here, weight: 1, checkDuplicates: false);
        var choices = ChoicesFrom(from, here).CountBy(static node => node).ToDictionary();
        // A share of 0.1 means 300 of 3000 choices, and 240 to 360 are accepted. Independent draws
        // would scatter by about 16, so the range leaves ample room for chance but not for a wrong
        // weight.
        Assert.InRange(choices[street], 0.08f * Choices, 0.12f * Choices);
        Assert.InRange(choices[bench], 0.17f * Choices, 0.23f * Choices);
        Assert.InRange(choices[spot], 0.67f * Choices, 0.73f * Choices);
    }

    /// <summary>
    /// They used to run to and fro on the few metres of pavement behind a crosswalk, and to a bench and back towards the danger. Those who
    /// walk may turn back to a node farther away, or all would go on over each crosswalk, and cars would never get past it.
    /// </summary>
    [Fact]
    public void Frightened_pedestrians_avoid_paths_that_soon_end_or_lead_back()
    {
        Entity from = AddNode(0, -100), here = AddNode(0, 0), corner = AddNode(-50, 10), house = AddNode(5, 1, PedestrianNodeType.House);
        Entity stub = AddNode(-1, 4), fullCarPark = AddNode(-1, 8, PedestrianNodeType.CarParking), endOfStreet = AddNode(1, 30);
        var meeting = AddNode(2, 20, PedestrianNodeType.TalkArea);
        Entity bench = AddNode(-3, -1, PedestrianNodeType.Sit), behind = AddNode(2, -30);
        // From here, endOfStreet, meeting and bench lead nowhere but back. The links below let
        // corner and behind lead on to from, and stub to a full car park.
        Link(here, from, corner, house, stub, endOfStreet, meeting, bench, behind);
        Link(behind, from);
        Link(stub, fullCarPark);
        Fill(fullCarPark);
        Link(corner, from);
        // A walker may pick behind, which is 30 m away, whereas the node only 4 m behind is
        // avoided in the first test.
        Assert.Equal([corner, house, stub, endOfStreet, meeting, bench, behind], ChosenFrom(from, here));
        Entities.Add<ScaryRunningTag>(here); // which also stands for the pedestrian
        // The corner remains because it leads on, and the house although its only link leads back
        // here. The stub drops out because the node after it is full.
        Assert.Equal([corner, house], ChosenFrom(from, here));
    }

    /// <summary>
    /// Connects both ways with weight 1. Duplicates aren't checked, so a pair should be linked
    /// once, or it would have two entries and be picked more often.
    /// </summary>
    void Link(Entity node, params Entity[] others)
    {
        foreach (var other in others)
        {
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, node, other, weight: 1, checkDuplicates: false);
            PedestrianNodeEntityUtils.AddConnectedEntity(Entities, other, node, weight: 1, checkDuplicates: false);
        }
    }

    /// <summary>Returns all nodes that thousands of pedestrians have chosen, in the order in which the test has added them.</summary>
    Entity[] ChosenFrom(Entity from, Entity here, DestinationConfig? config = null) =>
        [.. ChoicesFrom(from, here, config).Distinct().OrderBy(static node => node.Index)];

    /// <summary>
    /// Runs lazily, so the choices see the nodes as they are when the result is enumerated. Each
    /// round starts from a fresh arrival at here, since Process overwrites the destination.
    /// </summary>
    IEnumerable<Entity> ChoicesFrom(Entity from, Entity here, DestinationConfig? config = null)
    {
        for (var second = 0; second < Choices; second++)
        {
            var destination = new DestinationComponent
            {
                Value = PlaceOf(here),
                PreviousDestination = PlaceOf(from),
                DestinationNode = here,
                PreviuosDestinationNode = from,
            };
            var next = new NextStateComponent();
            // The node here is also passed as the pedestrian's entity, so a tag added to it acts
            // as one on the pedestrian. The argument second differs from call to call, which is
            // what varies the choice.
            ProcessDefaultNodeSystem.Process(
                Entities,
                config ?? new DestinationConfig(),
                second,
                here,
                ref destination,
                ref next,
                PlaceOf(here),
                PedestrianGroupComponent.All);
            yield return destination.DestinationNode;
        }
    }

    /// <summary>
    /// A node starts with its single place free and open to all groups. Its world matrix is written
    /// directly, as no system runs here to derive it.
    /// </summary>
    Entity AddNode(float x, float z, PedestrianNodeType type = PedestrianNodeType.Default)
    {
        var node = Entities.Create();
        Entities.Add(node, new NodeSettingsComponent { AllowedGroups = PedestrianGroupComponent.All, NodeType = type });
        Entities.Add(node, new NodeCapacityComponent { MaxAvailableCount = 1, CurrentCount = 1 });
        Entities.Add(node, new LocalToWorld { Value = Matrix4x4.CreateTranslation(x, 0, z) });
        Entities.Add(node, new DynamicBuffer<NodeConnectionDataElement>());
        return node;
    }

    /// <summary>
    /// CurrentCount holds the free places, not the people present, so 0 means full.
    /// </summary>
    void Fill(Entity node) => Entities.Write<NodeCapacityComponent>(node).CurrentCount = 0;

    Vector3 PlaceOf(Entity node) => Entities.Read<LocalToWorld>(node).Position;
}
