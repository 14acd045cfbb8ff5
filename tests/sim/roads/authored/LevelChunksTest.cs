/*
 * Checks how scenery beside the roads is gathered into chunks, how its source objects are hidden,
 * and how baked chunks come and go with distance. Each test loads a small level into a Host,
 * mostly from houses made by AddHouse, and gives a SubSceneChunkCreator its search rule. Some
 * tests call the creator directly, others bake through SceneBaking, and the distance test also
 * loads the result into an EntityWorld and updates it.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

public class LevelChunksTest
{
    const string Tag = "Level";

    /// <summary>Ten metres wide, with its middle 60 m east of its origin.</summary>
    static readonly Mesh wall = new() { Positions = [new(55, 0, 0), new(65, 0, 0), new(60, 9, 0)], Triangles = [0, 1, 2] };
    static readonly Material paint = new(Shaders.Lit);

    static LevelChunksTest() => wall.RecalculateBounds();

    /// <summary>
    /// In the expected text a comma parts chunks and a space parts objects of one chunk. By object
    /// position barn and house, at X 10 and 90, share a chunk; by mesh centre they lie at 70 and
    /// 150 and do not. The sign, a child of the house, and the inactive ruin are not listed.
    /// </summary>
    [Theory]
    [InlineData(ObjectFindMethod.ByTag, PositionSourceType.ObjectPosition, "barn house, mill")]
    [InlineData(ObjectFindMethod.ByTag, PositionSourceType.MeshCenter, "barn, house, mill")]
    [InlineData(ObjectFindMethod.ByLayer, PositionSourceType.ObjectPosition, "lamp")]
    public void Objects_beside_the_roads_are_divided_into_chunks_by_their_position(
        ObjectFindMethod method,
        PositionSourceType source,
        string expected)
    {
        using var host = new Host();
        SubSceneChunkCreator creator = null!;
        host.Load("Level", scene =>
        {
            AddHouse(scene, "barn", new(10, 0, 10));
            var house = AddHouse(scene, "house", new(90, 130, 40));
            AddHouse(scene, "sign of the house", new(110, 0, 40), house);
            AddHouse(scene, "mill", new(310, 0, 40));
            AddHouse(scene, "ruin", new(10, 0, 10)).SetActive(false);
            scene.Create("lamp").Layer = Layers.Props;
            creator = scene.Create("chunks").Add<SubSceneChunkCreator>(c =>
            {
                c.objectFindMethod = method;
                c.positionSourceType = source;
                c.targetTag = Tag;
                c.targetLayer = Layers.Mask(Layers.Props);
            });
        });
        creator.FillChunks();
        Assert.Equal(
            expected,
            string.Join(
                ", ",
                creator.chunkData.Values.Select(chunk => string.Join(" ", chunk.ChunkObjects.Select(o => o.SourceObject.Name)))));
        if (expected != "barn house, mill")
            return;
        // Heights play no part: the house stands at 130 and the lookup asks for 50, yet Y is 0.
        // The range starts at Z 0, the Z of the looked-up point, though the barn stands at 10. Its
        // middle is (10 + 90) / 2 = 50 and (0 + 40) / 2 = 20.
        var first = creator.chunkData[creator.GetOrAddChunk(new(30, 50, 0))];
        Assert.Equal(
            (new Vector3(10, 0, 0), new Vector3(90, 0, 40), new Vector3(50, 0, 20)),
            (first.MinPosition, first.MaxPosition, first.ChunkPosition));
    }

    /// <summary>
    /// The yard has the tag but no mesh, which is what separates ParentIfNoMesh from the other two.
    /// </summary>
    [Theory]
    [InlineData(DisableObjectType.MeshRenderer, "house stands unseen, yard stands")]
    [InlineData(DisableObjectType.Parent, "house is off, yard is off")]
    [InlineData(DisableObjectType.ParentIfNoMesh, "house stands unseen, yard is off")]
    public void The_authored_objects_are_hidden_when_chunks_replace_them(DisableObjectType type, string expected)
    {
        using var host = new Host();
        SubSceneChunkCreator creator = null!;
        SceneObject[] objects = [];
        host.Load("Level", scene =>
        {
            var yard = scene.Create("yard");
            yard.Tag = Tag;
            objects = [AddHouse(scene, "house", default), yard];
            creator = scene.Create("chunks").Add<SubSceneChunkCreator>(c =>
            {
                c.targetTag = Tag;
                c.disableSourceObjectType = type;
            });
        });
        var atFirst = Describe();
        using var baking = new SceneBaking(typeof(InitializerBase).Assembly);
        // Baking the creator's own object is enough to hide the sources, though they lie outside
        // its hierarchy.
        baking.Bake(creator.Object);
        Assert.Equal(expected, Describe());
        creator.ClearButton();
        Assert.Equal(atFirst, Describe());
        Assert.Empty(creator.chunkData);

        // Activity is tested before the renderer, so an inactive object reads as off whatever its
        // mesh does. An active object without a renderer does not match the pattern and simply
        // stands.
        string Describe() => string.Join(", ", objects.Select(o =>
            o.Name + (!o.IsActive ? " is off" : o.Get<MeshRenderer>() is { IsVisible: false } ? " stands unseen" : " stands")));
    }

    /// <summary>
    /// A light post that is a child of its junction disappears together with the road, even while the post's chunk is shown.
    /// </summary>
    [Theory]
    [InlineData(Tag, 1)]
    [InlineData("another", 0)]
    public void The_author_learns_that_a_light_post_in_a_chunk_lies_below_its_junction(string tag, int warnings)
    {
        using var host = new Host();
        host.Load("Level", scene =>
        {
            // The creator and the junction's tag are in place before the post is baked. The post
            // gets no tag itself, so the tag of its junction decides.
            scene.Create("chunks").Add<SubSceneChunkCreator>(c => c.targetTag = Tag);
            var junction = scene.Create("junction");
            junction.Add<TrafficLightCrossroad>();
            junction.Tag = tag;
            scene.Create("post", junction).Add<TrafficLightObjectAuthoring>().Bake();
        });
        Assert.Equal(warnings, host.LogLines.Of(LogLevel.Info).Count(line => line.Contains("assigned as a child of the road crossing")));
    }

    /// <summary>
    /// The results fit distances to the middles of the walls, at 360 and 660. The first house is
    /// shown at 60 and 115 m, vanishes at 135, stays hidden at 115 and returns at 95. So the limit
    /// for appearing lies between 95 and 115 m, and the one for disappearing between 115 and 135 m.
    /// </summary>
    [Fact]
    public void Houses_appear_and_disappear_by_distance_but_not_while_the_player_is_between_both_limits()
    {
        using var host = new Host();
        using var world = new EntityWorld(typeof(EntityWorld).Assembly, typeof(InitializerBase).Assembly);
        host.Load("Level", scene =>
        {
            // One house is baked before its chunk, the other with it.
            var level = scene.Create("level");
            foreach (var x in (int[])[300, 600])
            {
                // The house at 300 lies below the baked level and comes before the creator. The
                // one at 600 has no parent, so baking reaches it only through the creator's tag
                // search.
                var house = AddHouse(scene, "house", new(x, 0, 0), x == 300 ? level : null);
                // This is a second renderer on the same object. Both must come and go together,
                // hence 300+300 in the expected text.
                house.Add<MeshRenderer>(shutters =>
                {
                    shutters.Mesh = wall;
                    shutters.Material = paint;
                });
            }
            var chunks = scene.Create("chunks", level);
            chunks.Add<SubSceneChunkCreator>(c => c.targetTag = Tag);
            chunks.Add<StreamingLevelConfigAuthoring>();
            chunks.Add<RoadSceneAuthoring>();
            using var baking = new SceneBaking(typeof(InitializerBase).Assembly);
            baking.Bake(level);
            SectionedScene.Load(world.Entities, baking.Finish());
        });
        var player = AddPlayer();
        world.GetOrCreate<StreamingSceneSystem>().Enabled = true;
        var shown = world.Entities.Query().All<MeshInstance, LocalToWorld>();
        var seen = new List<string>();
        foreach (var place in (int[])[300, 475, 495, 475, 455, 700])
            Look(place);
        // A second cull point must not disturb the streaming. Look goes on moving the first.
        AddPlayer();
        Look(300);
        Assert.Equal(["300+300", "300+300", "", "", "300+300", "600+600", "300+300"], seen);

        Entity AddPlayer() => world.Entities.Create(ComponentType.Of<CullPointTag>(), ComponentType.Of<LocalToWorld>());
        void Look(int place)
        {
            world.Entities.Write<LocalToWorld>(player).Value = Matrix4x4.CreateTranslation(place, 0, 0);
            world.Update(0.02f);
            seen.Add(string.Join("+", shown.ToArray().Select(house => world.Entities.Read<LocalToWorld>(house).Position.X)));
        }
    }

    /// <summary>
    /// The house gives one mesh in both cases. DeleteComponent keeps the lamp's mesh without its
    /// cull point, while DeleteObject drops the whole lamp.
    /// </summary>
    [Theory]
    [InlineData(PostProcessType.DeleteComponent, 1)]
    [InlineData(PostProcessType.DeleteObject, 0)]
    public void A_chunk_leaves_out_objects_that_its_rules_name_and_they_stay_in_the_scene(PostProcessType rule, int lamps)
    {
        using var host = new Host();
        using var baking = new SceneBaking(typeof(InitializerBase).Assembly);
        SceneObject house = null!;
        host.Load("Level", scene =>
        {
            var chunks = scene.Create("chunks");
            chunks.Add<SubSceneChunkCreator>(c =>
            {
                c.targetTag = Tag;
                c.postProcessNewObject = c.assignNewLayer = true;
                c.postProcessDatas.Add(new(nameof(CullPointEntityAuthoring), rule));
                c.newObjectLayer = Layers.Mask(Layers.Props);
            });
            house = AddHouse(scene, "house", new(10, 0, 10), chunks);
            house.Layer = Layers.Ground;
            AddHouse(scene, "lamp", new(11, 0, 10), chunks).Add<CullPointEntityAuthoring>();
            baking.Bake(chunks);
        });
        var baked = baking.Finish();
        var meshes = baked.Query().All<MeshInstance>().ToArray();
        Assert.Equal(1 + lamps, meshes.Length);
        // The new layer goes to the baked copies; the source house keeps Ground.
        Assert.All(meshes, mesh => Assert.Equal(Layers.Props, baked.Read<MeshInstance>(mesh).Layer));
        Assert.Empty(baked.Query().All<CullPointTag>().ToArray());
        Assert.Equal(Layers.Ground, house.Layer);
        // The parent is the chunks object, below which the source lamp must still have its
        // component.
        Assert.Single(house.Transform.Parent!.Object.GetInChildren<CullPointEntityAuthoring>());
    }

    static SceneObject AddHouse(Scene scene, string name, Vector3 place, SceneObject? parent = null)
    {
        var house = scene.Create(name, parent);
        house.Tag = Tag;
        house.Transform.Position = place;
        house.Add<MeshRenderer>(r =>
        {
            r.Mesh = wall;
            r.Material = paint;
        });
        return house;
    }
}
