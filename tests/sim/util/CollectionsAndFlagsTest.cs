/*
 * Checks small helpers for enums, lists, arrays, scene objects and stored tables, mostly at their
 * edges: missing lists, repeated elements, absent keys and an enum without the Flags attribute.
 * Several extension methods are called on null on purpose, which works because they are static.
 * Some helpers return a new value and others change the variable they are called on, and the
 * assertions depend on that difference.
 */
using Streethaul.Engine;
using Streethaul.Sim;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CollectionsAndFlagsTest
{
    [Flags]
    enum Directions : ushort
    {
        None = 0,
        Left = 1,
        Right = 2,
        Both = 3,
        /// <summary>
        /// The highest bit of a ushort, so the helpers have to cope with the full width of the
        /// underlying type.
        /// </summary>
        Ahead = 0x8000,
    }

    enum Plain
    {
        One = 1,
    }

    [Fact]
    public void Flags_are_set_cleared_and_listed()
    {
        var directions = Directions.Left.AddFlag(Directions.Ahead);
        Assert.True(directions.HasFlagUnsafe(Directions.Ahead));
        // ClearFlag and SetFlag change the variable itself, while AddFlag and RemoveFlag return
        // the result.
        directions.ClearFlag(Directions.Left);
        directions.SetFlag(Directions.Right);
        Assert.Equal(Directions.Right | Directions.Ahead, directions);
        Assert.Equal(Directions.Ahead, directions.RemoveFlag(Directions.Both));
        // GetFlags also returns combined values that contain the flag. GetUniqueFlags returns none of them.
        Assert.Equal([Directions.Left, Directions.Both], Directions.Left.GetFlags());
        // None is listed because zero is contained in any value.
        Assert.Equal([Directions.None, Directions.Left], Directions.Left.GetUniqueFlags());
        Assert.Equal(Directions.Right, Directions.Both.ClearFlags(Directions.Left));
        Assert.True(Directions.Both.IsFlagSet(Directions.Right));
        // 10 is 1010 in binary, so bits 1 and 3 are set.
        Assert.Equal([1, 3], KelvoEnumExtension.GetIndexLayers(10));
        // With no bit set there is no layer, and the result is 32, one past the last valid index
        // of 31.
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
        // Any index from 0 up could be mistaken for a real element, so -1 stands for none.
        Assert.Equal(-1, missing.GetRandomIndex());
        Assert.Null(missing.GetRandomElement());
        List<string?> list = ["a", null, null, "b"];
        Assert.False(list.TryToAdd("a"));
        list.ClearNullObjects();
        Assert.Equal(["a", "b"], list);
        Assert.True(list.TryToRemove("a"));
        Assert.False(list.TryToRemove("a"));
        // The result is true as soon as one element was new. Here "b" is present already and the
        // second "c" repeats the first, so only one is added.
        Assert.True(list.TryToAdd((string[])["c", "b", "c"]));
        Assert.Equal(["b", "c"], list);
        string[]? array = null;
        // An array can't grow, so the helper takes the variable by reference and replaces its
        // array, or starts one if it is null.
        CollectionExtension.Add(ref array, "first");
        CollectionExtension.Add(ref array, "second");
        Assert.Equal(["first", "second"], array);
    }

    [Fact]
    public void Objects_are_found_by_path_and_by_distance_and_are_destroyed_together()
    {
        using var host = new Host();
        var town = host.Load("Town", static _ => { }).Create("town");
        Assert.Null(town.Transform.GetChild("roads/north"));
        var north = town.Transform.GetChild("roads/north", autoCreateDirectory: true)!.Object;
        // The "roads" object made for the first path must be found and used again, not created
        // twice.
        var south = town.Transform.GetChild("roads/south", autoCreateDirectory: true)!.Object;
        Assert.Same(north, town.Transform.GetChild("roads/north")!.Object);
        Assert.Same(north.Transform.Parent, south.Transform.Parent);
        // North is a grandchild, so the check has to look deeper than the direct children.
        Assert.True(town.IsChild(north));
        Assert.False(south.IsChild(north));

        north.Transform.Position = new(0, 0, 30);
        var cameras = new List<Camera> { north.Add<Camera>(), south.Add<Camera>() };
        // South stays at Z = 0 and north is at 30. From 20 the distances are 10 to north and 20 to
        // south; from 10 they are the other way round.
        Assert.Same(cameras[0], VectorExtensions.GetClosestTransform(new(0, 0, 20), cameras[0], cameras[1]));
        Assert.Same(cameras[1], VectorExtensions.GetClosestTransform(new(0, 0, 10), cameras[0], cameras[1]));

        cameras.DestroySceneObjects();
        new List<SceneObject> { town }.DestroySceneObjects();
        Assert.Empty(cameras);
        Assert.All([north, south, town], o => Assert.False(o.Exists()));
    }

    [Fact]
    public void Setting_a_stored_table_replaces_all_its_entries()
    {
        var table = new SerializableDictionary<int, string>();
        table.SetDictionary([.. Enumerable.Range(0, 300)], [.. Enumerable.Range(0, 300).Select(i => $"old {i}")]);
        // None of the 300 old entries may survive. Key 7 occurs twice, and its later value wins.
        table.SetDictionary([7, 8, 7], ["new 7", "new 8", "newest 7"]);
        Assert.Equal([(7, "newest 7"), (8, "new 8")], table.Select(pair => (pair.Key, pair.Value)).Order());
        table.RemoveAll(pair => pair.Key == 8);
        // The casts select the overload that takes an object, which must answer false for a null
        // key instead of throwing.
        Assert.False(table.ContainsKey((object?)8));
        Assert.False(table.ContainsKey((object?)null));
        var hotkeys = new HotkeyDictionary { ["Turn"] = Key.R };
        // The second argument is the fallback, returned only for a name without an entry.
        Assert.Equal((Key.R, Key.X), (hotkeys.GetKey("Turn", Key.X), hotkeys.GetKey("Drop", Key.X)));
    }
}
