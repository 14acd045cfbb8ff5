using System.Text.Json.Nodes;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Road files that were damaged since the editor wrote them.</summary>
public sealed class DamagedNetworkTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("roads").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Each value in turn is replaced. The file has to be read or refused as a whole.</summary>
    [Theory]
    [InlineData("null")]
    [InlineData("-1")]
    [InlineData("1e9")]
    [InlineData("2147483647")]
    [InlineData("-19999")]
    [InlineData("\"x\"")]
    [InlineData("[]")]
    [InlineData("{}")]
    public void No_damaged_value_stops_the_editor(string damage)
    {
        using var host = new Host();
        var editor = Open(host);
        var whole = WithAllParkingSettings(EditorSession.Of(host).Network!);
        NetworkPart[] parts = [new PiecesPart(), .. EditorTools.CreateParts()];
        List<string> faults = [];
        var count = ValuesOf(JsonNode.Parse(whole)!).Count();
        for (var i = 0; i < count; i++)
        {
            var damaged = JsonNode.Parse(whole)!;
            var value = ValuesOf(damaged).ElementAt(i);
            var path = value.GetPath();
            value.ReplaceWith(JsonNode.Parse(damage));
            try
            {
                NetworkText.Read(damaged.ToJsonString(), editor.Network, parts);
            }
            catch (FormatException)
            {
            }
            catch (Exception e)
            {
                faults.Add($"{path}: {e.GetType().Name} {e.Message} {e.StackTrace!.Split('\n')[0]}");
            }
        }
        Assert.Equal([], faults);
        editor.Network.Clear();
        Assert.Empty(editor.Network.Root.GetInChildren<RoadSegmentCreator>());
    }

    /// <summary>A row of parking places with the usual settings doesn't name them in the file.</summary>
    static string WithAllParkingSettings(string network)
    {
        var record = JsonNode.Parse(network)!;
        var row = record["parking"]![0]!;
        var settings = SettingsText.Write(new ParkingLineSettings());
        foreach (var (name, value) in row["settings"]?.AsObject() ?? [])
            settings[name] = value?.DeepClone();
        row["settings"] = settings;
        return record.ToJsonString();
    }

    /// <summary>Opening this file took minutes.</summary>
    [Fact]
    public void A_bent_road_with_hundreds_of_equal_points_is_refused()
    {
        using var host = new Host();
        var editor = Open(host);
        var network = JsonNode.Parse(EditorSession.Of(host).Network!)!;
        var line = network["pieces"]!.AsArray().Select(static piece => piece!["middle"]).OfType<JsonObject>().Single();
        var point = line["points"]![0]!;
        line["points"] = new JsonArray([.. Enumerable.Range(0, 400).Select(_ => point.DeepClone())]);
        Assert.Throws<FormatException>(() =>
            NetworkText.Read(network.ToJsonString(), editor.Network, [new PiecesPart(), .. EditorTools.CreateParts()]));
    }

    /// <summary>Every end is compared with all others near by, so this file would take minutes.</summary>
    [Fact]
    public void Hundreds_of_pieces_on_one_spot_are_refused()
    {
        using var host = new Host();
        var editor = Open(host);
        var crossroad = new JsonObject { ["type"] = "DefaultCrossRoad", ["position"] = new JsonArray(1000, 0, 1000) };
        var network = new JsonObject { ["pieces"] = new JsonArray([.. Enumerable.Range(0, 400).Select(_ => crossroad.DeepClone())]) };
        Assert.Throws<FormatException>(() => NetworkText.Read(network.ToJsonString(), editor.Network, [new PiecesPart()]));
    }

    static IEnumerable<JsonNode> ValuesOf(JsonNode node)
    {
        var parts = node switch
        {
            JsonObject record => record.Select(static field => field.Value),
            JsonArray list => list,
            _ => [],
        };
        return parts.OfType<JsonNode>().SelectMany(static part => ValuesOf(part).Prepend(part));
    }

    RoadEditor Open(Host host)
    {
        host.SetService(new PersistentFolder(folder));
        RoadEditor? made = null;
        host.Load("Editor", scene => made = new RoadEditor(scene, EditorSession.Of(scene.Host)));
        return made!;
    }

    [Fact]
    public void A_damaged_file_is_reported_and_kept_beside_the_new_one()
    {
        var file = System.IO.Path.Combine(folder, "roads", "network.json");
        using (var host = new Host())
            Open(host);
        var damaged = File.ReadAllText(file)[..^200];
        File.WriteAllText(file, damaged);
        using (var host = new Host())
        {
            List<string> said = [];
            Notices.Of(host).Said += said.Add;
            var editor = Open(host);
            Assert.Contains("network.json.bad", Assert.Single(said));
            Assert.Equal(damaged, File.ReadAllText(file));
            Assert.NotEmpty(editor.Network.Pieces);
        }
        Assert.Equal(damaged, File.ReadAllText(file + ".bad"));
        Assert.NotNull(JsonNode.Parse(File.ReadAllText(file)));
    }
}
