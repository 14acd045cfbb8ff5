using Streethaul.Engine;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CollectionsAndFlagsTest
{
    [Flags]
    enum Ways : ushort
    {
        None = 0,
        Left = 1,
        Right = 2,
        Both = 3,
        Ahead = 0x8000,
    }

    enum Plain
    {
        One = 1,
    }

    [Fact]
    public void Flags_are_set_cleared_and_listed()
    {
        var ways = Ways.Left.AddFlag(Ways.Ahead);
        Assert.True(ways.HasFlagUnsafe(Ways.Ahead));
        ways.ClearFlag(Ways.Left);
        ways.SetFlag(Ways.Right);
        Assert.Equal(Ways.Right | Ways.Ahead, ways);
        Assert.Equal(Ways.Ahead, ways.RemoveFlag(Ways.Both));
        // What stands for several flags is shared by each of them, but lies wholly in none.
        Assert.Equal([Ways.Left, Ways.Both], Ways.Left.GetFlags());
        Assert.Equal([Ways.None, Ways.Left], Ways.Left.GetUniqueFlags());
        Assert.Equal(Ways.Right, Ways.Both.ClearFlags(Ways.Left));
        Assert.True(Ways.Both.IsFlagSet(Ways.Right));
        Assert.Equal([1, 3], KelvoEnumExtension.GetIndexLayers(10));
        Assert.Equal(32, KelvoEnumExtension.LayerToIndex(0));
        var refusal = Assert.Throws<ArgumentException>(() => Plain.One.SetFlags(Plain.One));
        Assert.Contains("doesn't have the 'Flags' attribute", refusal.Message);
    }

    [Fact]
    public void Lists_that_may_be_missing_take_each_element_once()
    {
        List<string>? missing = null;
        Assert.True(missing.IsEmpty());
        Assert.False(missing.TryToAdd("a"));
        Assert.Equal(-1, missing.GetRandomIndex());
        Assert.Null(missing.GetRandomElement());
        List<string?> list = ["a", null, null, "b"];
        Assert.False(list.TryToAdd("a"));
        list.ClearNullObjects();
        Assert.Equal(["a", "b"], list);
        Assert.True(list.TryToRemove("a"));
        Assert.False(list.TryToRemove("a"));
        Assert.True(list.TryToAdd((string[])["c", "b", "c"]));
        Assert.Equal(["b", "c"], list);
        string[]? array = null;
        CollectionExtension.Add(ref array, "first");
        CollectionExtension.Add(ref array, "second");
        Assert.Equal(["first", "second"], array);
    }

    [Fact]
    public void Objects_are_found_by_their_path_by_who_is_nearer_and_go_together()
    {
        using var host = new Host();
        var town = host.Load("Town", static _ => { }).Create("town");
        Assert.Null(town.Transform.GetChild("roads/north"));
        var north = town.Transform.GetChild("roads/north", autoCreateDirectory: true)!.Object;
        var south = town.Transform.GetChild("roads/south", autoCreateDirectory: true)!.Object;
        Assert.Same(north, town.Transform.GetChild("roads/north")!.Object);
        Assert.Same(north.Transform.Parent, south.Transform.Parent);
        Assert.True(town.IsChild(north));
        Assert.False(south.IsChild(north));

        north.Transform.Position = new(0, 0, 30);
        var cameras = new List<Camera> { north.Add<Camera>(), south.Add<Camera>() };
        Assert.Same(cameras[0], VectorExtensions.GetClosestTransform(new(0, 0, 20), cameras[0], cameras[1]));
        Assert.Same(cameras[1], VectorExtensions.GetClosestTransform(new(0, 0, 10), cameras[0], cameras[1]));

        cameras.DestroySceneObjects();
        new List<SceneObject> { town }.DestroySceneObjects();
        Assert.Empty(cameras);
        Assert.All([north, south, town], o => Assert.False(o.Exists()));
    }

    [Fact]
    public void Stored_tables_are_always_read_anew()
    {
        var table = new SerializableDictionary<int, string>();
        table.SetDictionary([.. Enumerable.Range(0, 300)], [.. Enumerable.Range(0, 300).Select(i => $"old {i}")]);
        table.SetDictionary([7, 8, 7], ["new 7", "new 8", "newest 7"]);
        Assert.Equal([(7, "newest 7"), (8, "new 8")], table.Select(pair => (pair.Key, pair.Value)).Order());
        table.RemoveAll(pair => pair.Key == 8);
        Assert.False(table.ContainsKey((object?)8));
        Assert.False(table.ContainsKey((object?)null));
        var hotkeys = new HotkeyDictionary { ["Turn"] = Key.R };
        Assert.Equal((Key.R, Key.X), (hotkeys.GetKey("Turn", Key.X), hotkeys.GetKey("Drop", Key.X)));
    }
}
