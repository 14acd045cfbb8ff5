/*
 * Checks that the tile town is stored in a folder and read back when the scene is opened again.
 * Open starts a host on the test's own folder, so two hosts opened one after the other behave like
 * two visits by one player. Describe turns the town into sorted text that can be compared between
 * them. Notices shown to the player are gathered in one list across all hosts of a test.
 */
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A town of tiles is there again when the player comes back.</summary>
public sealed class TileTownTest : IDisposable
{
    const float TileSize = 24;

    readonly string folder = Directory.CreateTempSubdirectory("tiles").FullName;
    readonly List<string> said = [];

    /// <summary>
    /// This name hides System.IO.File inside the class, which is why the calls below spell out the
    /// namespace.
    /// </summary>
    string File => System.IO.Path.Combine(folder, "roads", "tiles.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    Host Open()
    {
        var host = new Host();
        // The folder and the listener are set before loading, because the saved town is read, and
        // a complaint about it made, while the scene starts.
        host.SetService(new PersistentFolder(folder));
        Notices.Of(host).Said += said.Add;
        host.Load("tiles", Content.Samples.SampleScenes.All["tile-editor"]);
        host.StepFor(0.5f);
        return host;
    }

    /// <param name="changes">After so many changes, the ready-made quarter is added or removed.</param>
    [Theory]
    [InlineData(5, 33)]
    [InlineData(9, 40)]
    public void A_town_that_was_built_at_random_comes_back_as_it_was(int seed, int changes)
    {
        string[] built;
        using (var host = Open())
        {
            // The first host is disposed before the second opens, so the town can only come back
            // through the folder.
            BuildAtRandom(host, new Random(seed), changes);
            built = Describe(host);
        }
        using (var host = Open())
            Assert.Equal(built, Describe(host));
        Assert.Empty(said);
    }

    static void BuildAtRandom(Host host, Random random, int changes)
    {
        var placer = host.FindAll<RuntimeRoadTilePlacer>().Single();
        var quarter = host.FindAll<RuntimeRoadChunkTile>().Single();
        var templates = placer.AllTemplates();
        for (var i = 0; i < 200; i++)
        {
            var place = CellUtils.TileToWorld(new(16 + random.Next(9), 18 + random.Next(7)), TileSize);
            // True for i = 0 as well: with 33 the quarter is switched 7 times and with 40 it is 5
            // times. Both are odd, so it ends in the other state than it began.
            if (i % changes == 0)
                quarter.SwitchState();
            else if (random.Next(4) == 0)
                placer.Remove(place);
            else
                placer.Place(random.GetItems(templates, 1)[0], place, quarters: random.Next(4));
            host.Step(0.02f);
        }
    }

    /// <summary>What lies on each cell, and where its roads lead.</summary>
    internal static string[] Describe(Host host) =>
        [.. host.FindAll<TileGrid>().Single().data
            .Select(cell => cell.Value.Get<RuntimeRoadTile>() is { } tile
                ? $"{cell.Key}: {tile.Object.Name} {tile.Page} {tile.Variant} {tile.CurrentFlags} {tile.QuarterTurns}"
                : $"{cell.Key}: quarter {cell.Value.Placed}")
            .Order()];

    /// <summary>The first streets had no room for a car. The town used to stay without any then, however large it grew.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(6)]
    public void A_town_gets_cars_when_it_grows(int savedTiles)
    {
        // A lattice of streets: within 10 by 7 cells, the columns 16, 19, 22 and 25 and the rows
        // 18, 21 and 24. They are sorted by row, so the first six form one straight line.
        var streets = new Cell(10, 7).From(new(16, 18)).Where(static cell => (cell.X - 16) % 3 == 0 || (cell.Y - 18) % 3 == 0)
            .OrderBy(static cell => (cell.Y, cell.X)).ToArray();
        using (var host = Open())
        {
            foreach (var cell in host.FindAll<TileGrid>().Single().data.Keys.ToArray())
                PlacerOf(host).Remove(CellUtils.TileToWorld(cell, TileSize));
            // With 0, nothing is laid and an empty town is what the next visit starts from.
            Lay(host, streets[..savedTiles]);
        }
        using (var host = Open())
        {
            host.StepFor(5);
            Lay(host, streets[savedTiles..]);
            host.ExpectWithin(90, () => DefaultWorldHolder.Of(host).Entities.Query().All<TrafficTag>().Count >= 20);
        }
    }

    static RuntimeRoadTilePlacer PlacerOf(Host host) => host.FindAll<RuntimeRoadTilePlacer>().Single();

    static void Lay(Host host, Cell[] streets)
    {
        foreach (var cell in streets)
        {
            var straight = PlacerOf(host).tileFactoryBase.GetTemplate(TemplateType.Straight, 0)!;
            // All are placed as straight streets with one quarter turn, and take the shape of
            // turns and crossings as neighbours join them.
            PlacerOf(host).Place(straight, CellUtils.TileToWorld(cell, TileSize), quarters: 1);
            host.StepFor(0.2f);
        }
    }

    const string Park = "\"Kind\":\"Park\",\"X\":20,\"Y\":20,\"Turns\":1", Street = "\"Kind\":\"Street\",\"X\":20";

    /// <summary>
    /// Some cases are valid JSON with values that must be refused, such as an unknown kind, 4
    /// quarter turns or an X of 2000000000. One bad tile is enough to put the whole town aside.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{\"Tiles\":null,\"HasQuarter\":false}")]
    [InlineData("{\"Tiles\":[{\"Kind\":\"Canal\",\"X\":20,\"Y\":20,\"Turns\":0}],\"HasQuarter\":false}")]
    [InlineData("{\"Tiles\":[{" + Street + ",\"Y\":20,\"Turns\":4}],\"HasQuarter\":false}")]
    [InlineData("{\"Tiles\":[{\"Kind\":\"Street\",\"X\":2000000000,\"Y\":20,\"Turns\":0}],\"HasQuarter\":false}")]
    [InlineData("{\"Tiles\":[{" + Park + "},{" + Street + ",\"Y\":21,\"Turns\":0}],\"HasQuarter\":true}")]
    public void A_damaged_town_is_kept_aside_and_the_first_roads_are_laid(string damaged)
    {
        string[] first;
        using (var host = Open())
            first = Describe(host);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(File)!);
        System.IO.File.WriteAllText(File, damaged);
        using (var host = Open())
        {
            Assert.Equal(first, Describe(host));
            // A change after the failed reading makes the game save again, which must replace the
            // damaged file and leave the copy kept aside untouched.
            host.FindAll<RuntimeRoadTilePlacer>().Single().Remove(CellUtils.TileToWorld(new(19, 20), TileSize));
        }
        Assert.Equal(["Your tiles can't be read. The file is kept as tiles.json.bad."], said);
        Assert.Equal(damaged, System.IO.File.ReadAllText(File + ".bad"));
        Assert.NotEqual(damaged, System.IO.File.ReadAllText(File));
    }
}
