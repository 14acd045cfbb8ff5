/*
 * Moves the player of a small test town from place to place and checks which roads, lamps, cars
 * and pedestrians remain loaded around him. Each test describes its roads, calls Start on a
 * TestTownScene, and then lets Stay move the player and run the simulation before anything is
 * compared. FindLinks, FindEnds and FindLamps turn the loaded entities into plain values, so a
 * picture taken earlier can still be compared after its entities are gone. They all read through
 * the static Entities property, so they have to be called after a town has started.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class RoadStreamingTest
{
    /// <summary>
    /// A ring of places 130 m from the origin, in order, so that each step moves the player about
    /// 184 m to a neighbouring side. The first test treats tour[0] as the place beside the first
    /// two lamps.
    /// </summary>
    static readonly Vector3[] tour = [new(0, 0, 130), new(130, 0, 0), new(0, 0, -130), new(-130, 0, 0)];

    // Lamps high above the road. Each is named after the section with which it is loaded and removed.
    static readonly Vector3 besideRoad = new(10, 5, 130),
        farFromRoads = new(60, 5, 130),
        ofCrossroad = new(0, 5, -130),
        ofItsPost = new(10, 5, -130);

    /// <summary>
    /// Asked anew at each use, because the third test starts two towns one after the other.
    /// </summary>
    static EntityManager Entities => TestTownScene.Entities;

    [Fact]
    public void Roads_are_removed_behind_the_player_and_restored_when_he_returns()
    {
        var town = new TestTownScene
        {
            Reach = 90,
            Roads = authored =>
            {
                authored.Add<RoadSceneAuthoring>();
                authored.Add<RoadStreamingConfigAuthoring>(c => c.sectionCellSize = 40);
                // Built before the lamps, because two of them refer to its crossroad.
                var cross = new LitCross(authored);
                AddLamp(authored, besideRoad, SectionObjectType.AttachToClosest);
                AddLamp(authored, farFromRoads, SectionObjectType.CreateNewIfNessesary);
                AddLamp(authored, ofCrossroad, SectionObjectType.CustomObject, cross.Crossroad.Object);
                AddLamp(authored, ofItsPost, SectionObjectType.ProviderObject)
                    .Add<Post>(post => post.RelatedObject = cross.Crossroad.Object);
            },
        };
        town.Start(seed: 1);
        // The reference is taken only after the same ten seconds at the origin that precede the
        // last comparison.
        Stay(town, Vector3.Zero);
        var atFirst = FindLinks();
        Assert.NotEmpty(atFirst);
        // Both lamps hang about 130 m away, as far as the two missing ones, but they belong to the
        // section of the crossroad and are loaded with it.
        Assert.Equal([ofCrossroad, ofItsPost], FindLamps());

        // Rounds 0 and 2 go forwards from one place straight to the next. Round 1 goes backwards
        // and returns to the origin after each place, so roads are restored from different states.
        for (var round = 0; round < 3; round++)
            foreach (var place in round % 2 == 0 ? tour : tour.Reverse())
            {
                Stay(town, place);
                Assert.NotEqual(atFirst, FindLinks());
                // At tour[0] the lamps come in order of X, 10 before 60. At tour[2] the list is
                // empty although two lamps hang right there, since they were removed with the
                // distant crossroad.
                Assert.Equal(place == tour[0] ? [besideRoad, farFromRoads] : [], FindLamps());
                if (round == 1)
                    Stay(town, Vector3.Zero);
            }
        Stay(town, Vector3.Zero);
        // The texts contain global path indices, so restored roads must have the same indices as
        // before, not just the same shape.
        Assert.Equal(atFirst, FindLinks());
        Assert.Equal([], town.Host.LogLines.Errors);
        // Streaming may cost some cars, but at least half of the configured number must be left,
        // and there must never be more than that number at this point.
        Assert.InRange(Entities.Query().All<TrafficTag, SceneObjectRef>().Count, town.Cars / 2, town.Cars);
    }

    /// <summary>Pedestrians whose walkway was removed used to walk in circles.</summary>
    [Fact]
    public void Pedestrians_are_removed_together_with_their_walkways()
    {
        var town = new TestTownScene
        {
            Cars = 0,
            Roads = authored =>
            {
                authored.Add<RoadSceneAuthoring>();
                authored.Add<RoadStreamingConfigAuthoring>(c => c.sectionCellSize = 40);
                StreetGrid.Build(authored, LitCross.Cycles);
            },
        };
        town.Start(seed: 1);
        var people = Entities.Query().All<DestinationComponent>();
        // Kept as a number, because the query is counted again at the end.
        var atFirst = people.Count;
        foreach (var place in tour)
        {
            Stay(town, place);
            Assert.True(people.ToArray().All(person => Entities.Exists(Entities.Read<DestinationComponent>(person).DestinationNode)));
        }
        // The lower limit of 1 matters: with nobody left, the check in the loop would pass without
        // having looked at anyone.
        Assert.InRange(people.Count, 1, atFirst);
    }

    /// <summary>Cars can spawn anywhere along these streets, so each street is cut at every border between two sections.</summary>
    [Fact]
    public void Streets_lead_into_other_sections_as_soon_as_those_are_loaded()
    {
        // At 1000 m the whole grid, 220 m wide, is loaded at once. It serves as the reference for
        // the partly loaded town below.
        Start(1000);
        var whole = FindEnds();
        Assert.DoesNotContain(null, whole.Values);

        // From here on Entities is read for the second town, while whole still holds the plain
        // numbers from the first.
        var town = Start(100);
        foreach (var place in (Vector3[])[Vector3.Zero, .. tour, new(50, 0, 50)])
        {
            Stay(town, place);
            var ends = FindEnds();
            // At least one link must be loaded and at least one missing, otherwise the comparison
            // below would prove nothing about borders.
            Assert.InRange(ends.Count, 1, whole.Count - 1);
            // Looks up where each loaded link leads in the complete town. If link (7, 0) leads to
            // (9, 0) there, it must do so here as soon as (9, 0) is loaded, and must lead to null
            // until then.
            Assert.All(ends, end => Assert.Equal(ends.ContainsKey(whole[end.Key]!.Value) ? whole[end.Key] : null, end.Value));
        }
        Assert.Equal([], town.Host.LogLines.Errors);

        static TestTownScene Start(float distance)
        {
            var town = new TestTownScene
            {
                Cars = 0,
                People = 0,
                Roads = authored =>
                {
                    authored.Add<RoadSceneAuthoring>();
                    authored.Add<RoadStreamingConfigAuthoring>(c =>
                    {
                        c.sectionCellSize = 40;
                        c.distanceForStreamingIn = distance;
                        // The gap keeps a section from being loaded and removed in turn by small
                        // moves near the limit: with 100 m it comes in at 100 and goes out at 120.
                        c.distanceForStreamingOut = distance * 1.2f;
                    });
                    StreetGrid.Build(authored, LitCross.Cycles);
                },
            };
            town.Start(seed: 1);
            Stay(town, Vector3.Zero);
            return town;
        }
    }

    /// <summary>Maps each link of a path to the one it leads to. Nodes are named by their first link.</summary>
    static Dictionary<(int Path, int Start), (int Path, int Start)?> FindEnds()
    {
        // A path that is cut into pieces has several links, which differ in their start index. Add
        // throws if the same pair turns up twice, so the keys are also checked to be unique.
        var ends = new Dictionary<(int, int), (int, int)?>();
        foreach (var lane in Entities.Query().All<TrafficNodeComponent>().ToArray())
            foreach (var path in Entities.Read<DynamicBuffer<PathConnectionElement>>(lane))
                ends.Add(
                    (path.GlobalPathIndex, path.StartLocalNodeIndex),
                    Entities.Exists(path.ConnectedNodeEntity) ? FirstLink(path.ConnectedNodeEntity) : null);
        return ends;

        static (int, int) FirstLink(Entity lane)
        {
            // Needs a lane with at least one link. Since that link is itself a key of the
            // dictionary, the result can be looked up there.
            var first = Entities.Read<DynamicBuffer<PathConnectionElement>>(lane)[0];
            return (first.GlobalPathIndex, first.StartLocalNodeIndex);
        }
    }

    /// <summary>
    /// Names the crossroad for the lamp of type ProviderObject, which is given no partner of its
    /// own in its section settings.
    /// </summary>
    sealed class Post : SceneComponent, IRelatedObjectProvider
    {
        public SceneObject? RelatedObject { get; set; }
    }

    static SceneObject AddLamp(SceneObject authored, Vector3 place, SectionObjectType type, SceneObject? partner = null)
    {
        var lamp = authored.Scene.Create("lamp", authored);
        lamp.Transform.Position = place;
        lamp.Add<PropsAuthoring>();
        // The partner stays null except for the lamp of type CustomObject.
        lamp.Add<SectionObjectAuthoring>(section =>
        {
            section.sectionObjectType = type;
            section.customSectionObject = partner;
        });
        return lamp;
    }

    /// <summary>
    /// Finds cars that don't know the node at the end of their road, although it is loaded. They used to drive past a red light there.
    /// </summary>
    static IEnumerable<Entity> FindCarsToNowhere()
    {
        var ends = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        // A missing destination alone is allowed, since the road may end at a removed section. A
        // car is reported only if the resolver knows an existing node at the end of its current
        // path.
        return Entities.Query().All<TrafficPathComponent, TrafficDestinationComponent>().ToArray().Where(car =>
            !Entities.Exists(Entities.Read<TrafficDestinationComponent>(car).DestinationNode)
            && Entities.Exists(ends.TryToGetConnectedNode(Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex)));
    }

    /// <summary>
    /// Lamps are recognised by their exact height of 5 m, so nothing else in these scenes may stand
    /// at that height. The order by X makes the result independent of the order of the query.
    /// </summary>
    static IEnumerable<Vector3> FindLamps() =>
        Entities.Query().All<LocalTransform>().ToArray().Select(PlaceOf).Where(place => place.Y == besideRoad.Y).OrderBy(place => place.X);

    static void Stay(TestTownScene town, Vector3 place)
    {
        town.Player.Position = place;
        // 500 frames of 0.02 s make ten seconds. Cars are checked after each frame, because a lost
        // destination might last only briefly.
        for (var frame = 0; frame < 10 * 50; frame++)
        {
            town.Host.Step(0.02f);
            Assert.Equal([], FindCarsToNowhere());
        }
    }

    /// <summary>Lists all links between loaded nodes. A path must be connected to its end node if that is loaded.</summary>
    internal static string[] FindLinks()
    {
        var links = new List<string>();
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var ends = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        var lanes = Entities.Query().All<TrafficNodeComponent>().ToArray();
        foreach (var lane in lanes)
            foreach (var path in Entities.Read<DynamicBuffer<PathConnectionElement>>(lane))
            {
                var end = graph.GetEndPosition(path.GlobalPathIndex);
                // Compares positions instead of entities, so a node that is loaded but not
                // connected is found, as is a connection to a node that is not where the path
                // ends.
                var isThere = lanes.Any(other => Vector3.Distance(PlaceOf(other), end) < 0.1f);
                Assert.Equal(isThere, Entities.Exists(path.ConnectedNodeEntity));
                // Only the piece that starts at index 0 begins at the path's source node; later
                // pieces start from nodes along the way.
                if (path.StartLocalNodeIndex == 0)
                    Assert.Equal(lane, ends.TryToGetSourceNode(path.GlobalPathIndex));
                links.Add(
                    $"{path.GlobalPathIndex} from {PlaceOf(lane):0} over {Show(path.ConnectedSubNodeEntity)} to {Show(path.ConnectedNodeEntity)}");
            }
        // Adds the links between pedestrian nodes, which are kept in a buffer of their own.
        foreach (var node in Entities.Query().All<NodeSettingsComponent>().ToArray())
            foreach (var link in Entities.Read<DynamicBuffer<NodeConnectionDataElement>>(node))
                links.Add($"{PlaceOf(node):0} to {Show(link.ConnectedEntity)}");
        // Entities may come in another order once they have been removed and created again, so the
        // texts are sorted before they are compared.
        links.Sort(StringComparer.Ordinal);
        return [.. links];
    }

    static string Show(Entity node) => Entities.Exists(node) ? $"{PlaceOf(node):0}" : "nothing";

    static Vector3 PlaceOf(Entity node) => Entities.Read<LocalTransform>(node).Position;
}
