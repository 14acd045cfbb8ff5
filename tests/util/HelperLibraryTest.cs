/*
 * Checks the helpers for names, lists, scene objects, reflection, encryption, copies and routines.
 * Each test gets a new Host with an empty scene, which Dispose ends. Helpers that only compute are
 * compared with fixed results, while those that change the scene may need a host.Step before the
 * change can be seen. Where a helper reports trouble in the log and not by an exception, the test
 * reads host.LogLines.Errors. The small nested classes each have a trait that a simpler helper
 * would stumble over, such as a private base field or a constructor that throws.
 */
using System.Collections;
using System.Numerics;
using System.Security.Cryptography;
using Streethaul.Engine;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests;

public sealed class HelperLibraryTest : IDisposable
{
    readonly Host host = new();
    readonly Scene scene;

    public HelperLibraryTest() => scene = host.Load("Scene", static _ => { });

    public void Dispose() => host.Dispose();

    [Fact]
    public void Names_are_shortened_and_split_at_word_boundaries()
    {
        // The prefix ends at the first underscore and the postfix starts after the last one. A
        // name without a number has the value 0. "a.b.c" has its second dot at index 3 and no
        // third one, hence -1. In "speed_" nothing follows the underscore, so it stays.
        Assert.Equal(
            ("maxSpeedKmh", "speed_", "Max Speed KMH Value", "Wheel", "2", "Wheel_Front", 2, 0, 3, -1),
            (ZVUtils.ToTitleCase("max_speed_kmh"), ZVUtils.ToTitleCase("speed_"), ZVUtils.SplitPascalCase("maxSpeedKMHValue"),
                ZVUtils.GetPrefix("Wheel_Front_2"), ZVUtils.GetPostfix("Wheel_Front_2"), ZVUtils.RemoveUnderscorePostfix("Wheel_Front_2"),
                ZVUtils.GetPostfixValue("Wheel_Front_2"), ZVUtils.GetPostfixValue("Wheel"), ZVUtils.IndexOfNth("a.b.c", '.', 2),
                ZVUtils.IndexOfNth("a.b.c", '.', 3)));
        // Only names that occur more than once get a number, counted from 1 in their order.
        Assert.Equal(["A (1)", "B", "A (2)"], ZVUtils.Uniqify(["A", "B", "A"]));
        // The second argument is missing. The helper returns the text unformatted and logs one
        // error instead of throwing.
        Assert.Equal("{0} of {1}", ZVUtils.Formatted("{0} of {1}", 1));
        Assert.Single(host.LogLines.Errors);
    }

    [Fact]
    public void Lists_are_returned_in_the_requested_order()
    {
        // Forward moves the last element to the front, and backward moves the first one to the
        // end.
        Assert.Equal(["c", "a", "b"], ZVUtils.Shift(new List<string> { "a", "b", "c" }, forward: true));
        Assert.Equal(["b", "c", "a"], ZVUtils.Shift(new[] { "a", "b", "c" }, forward: false));
        Assert.Equal(["b"], ZVUtils.RemoveAllExcept(["a", "b", "c"], 1));
        List<int> unique = [2];
        ZVUtils.AddUniqueRange(unique, [1, 1, 2]);
        Assert.Equal([2, 1], unique);
        int[]? target = [7, 8];
        // Elements that are already there stay. Only the places beyond the old length are filled
        // from the new array, here with 3 and 4.
        ZVUtils.UpdateArray(ref target, [1, 2, 3, 4]);
        Assert.Equal([7, 8, 3, 4], target);
        // A weight of 0 can't be chosen, so the result is certain although the choice is random.
        Assert.Equal(2, ZVUtils.GetWeightedChoice([0, 0, 5]));
        // 16370 equals (17 * 31 + 1) * 31 + 2, so the order of the two values matters.
        Assert.Equal(16370, ZVUtils.CombineHashCodes(1, 2));
    }

    [Fact]
    public void Lists_are_filled_compared_and_emptied_in_place()
    {
        List<string>? crew = null;
        ZVUtils.NewOrClear(ref crew);
        ZVUtils.ClearAndAdd(crew, "Ann");
        // "Bo" is inserted at the front. The result tells whether the list has changed.
        Assert.Equal((true, false), (ZVUtils.InsertIfNotExists(crew, "Bo"), ZVUtils.InsertIfNotExists(crew, "Ann")));
        // Fills the list up to 4 and asks for each missing element in turn, so the count is 2 the
        // first time and 3 the second.
        ZVUtils.UpdateList(ref crew, 4, () => $"guest {crew!.Count}");
        Assert.Equal(["Bo", "Ann", "guest 2", "guest 3"], crew);
        Assert.True(ZVUtils.IsUnique(crew));

        var shuffled = ZVUtils.GetShuffledCopy(crew);
        // The order of the copy is random, so both lists are sorted before they are compared.
        Assert.Equal(crew.Order(), shuffled.Order());
        Assert.True(ZVUtils.EqualElements(crew, ["Bo", "Ann", "guest 2", "guest 3"]));
        Assert.Equal("Ann", ZVUtils.RemoveAtAndReturn(crew, 1));
        // Three elements are left and one is wanted, so remove is called twice and add not at all.
        ZVUtils.AdjustSize(crew, 1, remove: crew.RemoveAt, add: () => crew.Add("nobody"));
        Assert.Equal(["Bo"], crew);

        var gone = scene.Create("gone");
        // The variable still holds a reference after this, but the helper must treat a destroyed
        // object like null.
        gone.DestroyNow();
        List<SceneObject> objects = [];
        Assert.False(ZVUtils.AddIfNotNull(objects, gone));
        Assert.Empty(objects);
        List<bool> lamps = [false, false, false];
        ZVUtils.SetToValueDisincluding(lamps, 1, true);
        Assert.Equal([true, false, true], lamps);
    }

    [Fact]
    public void Objects_are_found_and_created_along_a_path()
    {
        var truck = scene.Create("truck");
        // Creates both "door" and "handle", as neither exists yet. GetChildAtPath, in contrast,
        // creates nothing and throws if a part of the path is missing.
        var handle = ZVUtils.GetOrAddChildAtPath(truck, "door/handle")!;
        Assert.Equal(("truck.door.handle", handle), (ZVUtils.GetLongName(handle), ZVUtils.GetChildAtPath(truck, "door/handle")));
        var error = Assert.Throws<InvalidOperationException>(() => ZVUtils.GetChildAtPath(truck, "door/lock"));
        Assert.Equal("child wasn't found at path `door/lock`", error.Message);
        Assert.Equal(truck, ZVUtils.GetParentAtPath(handle, "truck"));
        ZVUtils.ClearChildren(truck);
        host.Step(0.02f);
        Assert.Empty(truck.Transform.Children);
    }

    [Fact]
    public void A_rotation_to_a_target_turns_the_up_axis_there()
    {
        var arrow = scene.Create("arrow").Transform;
        // The target lies on the X axis, seen from the arrow at the origin, so its up axis must
        // become UnitX. The small tolerance allows for rounding.
        ZVUtils.LookAtOnY(arrow, new Vector3(5, 0, 0));
        Assert.True(Vector3.Distance(Vector3.UnitX, arrow.Up) < 1e-4f);
    }

    [Fact]
    public void Marked_fields_are_filled_with_their_child_objects()
    {
        var truck = scene.Create("Truck").Add<Wired>();
        var cab = scene.Create("cab", truck.Object).Add<MeshRenderer>();
        var axle = scene.Create("axle", cab.Object);
        MeshRenderer[] parts = [.. new[] { "wheel 1", "spring", "wheel 2" }.Select(name => scene.Create(name, axle).Add<MeshRenderer>())];
        // The result is true although "spring" isn't found. The missing reference is only reported
        // in the log, and the other fields are filled all the same.
        Assert.True(ReferenceFinder.FindReferences(truck, typeof(Wired), log: true));
        Assert.Same(cab, truck.cab);
        Assert.Equal([parts[0], parts[2]], truck.wheels);
        Assert.Equal(["FastFinder completed with ERRORS:\nNo reference found for: spring\n"], host.LogLines.Errors);
        Assert.False(ReferenceFinder.FindReferences(truck, typeof(Wired), log: false));
    }

    public sealed class Wired : SceneComponent
    {
        /// <summary>
        /// Each field is looked up by its own name among the children. There is a "spring", but it
        /// hangs under the axle and this search isn't recursive.
        /// </summary>
        [FindMe] public MeshRenderer? cab, spring;
        /// <summary>
        /// Recursive finds "axle" although it is a child of the cab. The prefix then picks its
        /// children "wheel 1" and "wheel 2" and leaves out "spring".
        /// </summary>
        [FindMe(OverrideName = "axle", Prefix = "wheel", Recursive = true)] public List<MeshRenderer> wheels = [];
    }

    /// <summary>
    /// The camera stands at the origin and looks along positive Z, so the first box is ahead, the
    /// second behind and the third far to the side. The middle of the last box is behind the
    /// camera, but the box reaches in front of it.
    /// </summary>
    [Theory]
    [InlineData(0, 20, true)]
    [InlineData(0, -20, false)]
    [InlineData(200, 20, false)]
    [InlineData(0, -0.5f, true)]
    public void A_camera_sees_everything_that_reaches_into_its_view(float x, float z, bool isSeen)
    {
        var box = scene.Create("Box").Add<MeshRenderer>(r => r.Mesh = new Mesh { Bounds = new Bounds(Vector3.Zero, new Vector3(2)) });
        box.Transform.Position = new Vector3(x, 0, z);
        Assert.Equal(isSeen, ZVUtils.IsVisibleFrom(box, scene.Create("Eye").Add<Camera>()));
    }

    [Fact]
    public void A_line_is_drawn_up_to_its_end_and_clipped_at_the_border()
    {
        var picture = new Texture(4, 2) { Bytes = new byte[4 * 2 * 4] };
        picture.DrawLine(new(1, 1), new(9, 1), Color.White);
        // The picture is 4 texels wide, so the second row starts at index 4. The line begins at
        // its second texel, and the part from 4 to 9 lies outside and is left out.
        Assert.Equal([0, 0, 0, 0, 0, 255, 255, 255], picture.Bytes.Chunk(4).Select(texel => (int)texel[0]));
    }

    [Fact]
    public void Types_are_named_as_in_source_code()
    {
        Assert.Equal(["List<int>", "float[,]", "float?", "Dictionary<string, bool>"],
            new[] { typeof(List<int>), typeof(float[,]), typeof(float?), typeof(Dictionary<string, bool>) }.Select(ZVUtils.NiceName));
        Assert.Equal("Instance | Public", ZVUtils.Flags.InstancePublic.ToString());
        ZVUtils.CacheMembers();
        Assert.Contains(typeof(TestRoutine), ZVUtils.GetAllUserTypesOf<SceneComponent>());
    }

    [Theory]
    [InlineData("", "")]
    [InlineData("Näher dran", "rW//0gaKt1dsd43qfQrWBw==")]
    [InlineData("Sixteen letters.", null)]
    public void An_encrypted_text_can_be_decrypted(string text, string? expected)
    {
        var hidden = ZVUtils.EncryptString(text);
        // Without an expected text the value is compared with itself, so that case relies on the
        // checks below.
        Assert.Equal(expected ?? hidden, hidden);
        // Sixteen bytes make 24 characters in Base64. A text of exactly 16 bytes must therefore
        // not grow by another block, since 32 bytes would make 44 characters.
        Assert.InRange(hidden.Length, 0, 24);
        Assert.Equal(text, ZVUtils.DecryptString(hidden));
        // "AAAA" stands for only 3 bytes, which isn't a whole block.
        Assert.ThrowsAny<CryptographicException>(() => ZVUtils.DecryptString("AAAA"));
    }

    class Wagon
    {
        public Wagon? Next;
        public string Load { get; init; } = "";
    }

    /// <summary>
    /// There is no constructor without parameters, and the data sits in a private readonly array,
    /// so a copy can't be made through public members alone.
    /// </summary>
    sealed class MilkWagon(int litres) : Wagon
    {
        readonly int[,] cells = { { litres, 0 }, { 0, litres } };
        public int Litres => cells[1, 1];
        /// <summary>
        /// Clears the array in place, so a copy that shared it would lose its litres too.
        /// </summary>
        public void Empty() => Array.Clear(cells);
    }

    [Fact]
    public void A_deep_copy_contains_all_referenced_objects_and_shares_none()
    {
        var milk = new MilkWagon(900) { Load = "milk" };
        milk.Next = new Wagon { Next = milk };
        // The two wagons refer to each other, so a copier that doesn't remember what it has copied
        // would never finish.
        var train = new Dictionary<Wagon, HashSet<Wagon>> { [milk] = [milk.Next] };
        var copy = ZVUtils.DeepCopy(train)!;
        milk.Empty();
        var copied = Assert.IsType<MilkWagon>(Assert.Single(copy.Keys));
        Assert.NotSame(milk, copied);
        Assert.Equal((900, "milk"), (copied.Litres, copied.Load));
        Assert.Same(copied, copied.Next!.Next);
        // The lookup works only if the copied dictionary and set are arranged by the hash codes of
        // the copied wagons. These differ from those of the originals, as Wagon doesn't override
        // GetHashCode.
        Assert.Contains(copied.Next, copy[copied]);
        Assert.DoesNotContain(milk, copy.Keys);
    }

    [Theory]
    [InlineData(false, "step 1, step 2, done")]
    [InlineData(true, "step 1, failed: no fuel")]
    public void A_guarded_routine_reports_how_it_ended(bool fails, string expected)
    {
        var heard = new List<string>();
        var guard = scene.Create("guard").Add<Guard>();
        guard.StartRoutine(guard.StartAndRunSafeRoutine(Steps(), error => heard.Add($"failed: {error.Message}"), () => heard.Add("done")));
        host.StepFor(0.2f, 0.02f);
        Assert.Equal(expected, string.Join(", ", heard));
        // The error goes to the callback alone and must not appear in the log as well.
        Assert.Empty(host.LogLines.Errors);

        IEnumerator Steps()
        {
            heard.Add("step 1");
            // The pause makes the exception occur in a later frame, so the guard has to watch each
            // step and not only the start.
            yield return null;
            if (fails)
                throw new InvalidOperationException("no fuel");
            heard.Add("step 2");
        }
    }

    sealed class Guard : SafeSceneComponent;

    [Fact]
    public void Members_are_set_by_name_even_private_ones_of_a_base_class()
    {
        // The only constructor of Tanker throws, so the object must be created without running
        // one. The initial value of plate isn't set then either.
        var truck = (Tanker)ZVUtils.NewObjectOfType(typeof(Tanker))!;
        // Reflection on Tanker doesn't list the private fields of Lorry, so the helper must search
        // the base classes too.
        truck.SetFieldValue("plate", "AB 1");
        // The text "3" is converted to the int type of the property.
        truck.SetPropertyValue("Axles", "3");
        // A property without a setter is skipped without an exception, and the plate stays "AB 1".
        // An unknown field name throws, as the last check shows.
        truck.SetPropertyValue("Plate", "no setter");
        Assert.Equal(("AB 1", 3), (truck.Plate, truck.Axles));
        Assert.Throws<ArgumentOutOfRangeException>(() => truck.SetFieldValue("colour", "red"));
    }

    class Lorry
    {
        string plate = "";

        public string Plate => plate;
        public int Axles { get; set; }
    }

    sealed class Tanker : Lorry
    {
        public Tanker(string plate) => throw new InvalidOperationException($"{plate} needs a driver.");
    }

    [Fact]
    public void An_object_can_be_restarted_reset_with_its_children_and_cleared()
    {
        var truck = scene.Create("truck");
        var starter = truck.Add<Starter>();
        var wheel = scene.Create("wheel", truck).Transform;
        foreach (var part in (Transform[])[truck.Transform, wheel])
            part.LocalPosition = new(1, 2, 3);
        ZVUtils.GoodOldDoubleToggle(truck.Transform);
        // The component was turned on once when it was added and once by the toggle, which must
        // leave the object active.
        Assert.Equal((2, true), (starter.Starts, truck.IsActive));
        ZVUtils.ResetRecursive(truck.Transform);
        // This is the position in the world, so it is zero only if the truck was reset as well as
        // the wheel.
        Assert.Equal(Vector3.Zero, wheel.Position);
        ZVUtils.ClearComponents(truck, component => component is Starter);
        host.Step(0.02f);
        Assert.Null(truck.Get<Starter>());
    }

    sealed class Starter : SceneComponent
    {
        public int Starts;

        protected override void TurnedOn() => Starts++;
    }

    [Fact]
    public void A_named_routine_runs_once_at_a_time()
    {
        var target = scene.Create("target").Add<TestRoutine>();
        CR.Init(target);
        CR.Start(target, nameof(TestRoutine.Count));
        // The first run hasn't finished yet, so this start is refused with an error and Started
        // doesn't rise.
        CR.Start(target, nameof(TestRoutine.Count));
        Assert.Equal(["[CR] Trying to run a routine that is already running: Count"], host.LogLines.Errors);
        // Five frames are enough for both yields of Count. After that the same name may be started
        // again.
        for (var i = 0; i < 5; i++)
            host.Step(0.02f);
        CR.Start(target, nameof(TestRoutine.Count));
        // Two of the three starts have run, and only the latest has an entry.
        Assert.Equal((2, 1), (target.Started, CR.Entries.Count));
        CR.Stop(target, nameof(TestRoutine.Count));
        Assert.Empty(CR.Entries);
    }
}

public sealed class TestRoutine : SceneComponent
{
    public int Started;

    /// <summary>
    /// The two yields keep the routine alive over several frames, so that a second start can meet
    /// it while it is running.
    /// </summary>
    public IEnumerator Count()
    {
        Started++;
        yield return null;
        yield return null;
    }
}
