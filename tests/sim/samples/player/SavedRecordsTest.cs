/*
 * Checks how records are turned into text and kept in files by DataSaver. Start and AddPlayer load
 * a scene with a saver for one PersistData, and disposing the host saves it; LoadAndSave does both
 * for a list of records and returns the warnings. Hosts in one test share a folder, so starting a
 * second one reads what the first left. Other tests use RecordText and SettingsText directly, or
 * write files by hand from the header and WithText.
 */
using System.Numerics;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Level;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Money and weapons of the samples' player are saved in a file.</summary>
public sealed class SavedRecordsTest : IDisposable
{
    /// <summary>The bytes of the file before the length of its text.</summary>
    static readonly byte[] header = Convert.FromHexString("0001000000FFFFFFFF0100000000000000" + "0601000000");

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-").FullName;

    /// <summary>
    /// The name is made from the saver's persisterName, which is "Player" in AddPlayer.
    /// </summary>
    string SavedFile => Path.Combine(folder, "Player_0.pso");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Money_and_weapons_are_there_after_a_restart()
    {
        var start = new GameConfig { StartMoneyValue = 500, DefaultAvailableWeapons = [WeaponType.Revolver] };
        var (host, player, _) = Start();
        player.CheckForInitilization(start);
        player.ChangeMoney(-100);
        player.OpenWeapon(WeaponType.TommyGun);
        host.Dispose();

        (host, player, var warnings) = Start();
        // The same call as in the first run must not give the starting money again: 500 - 100 =
        // 400 has to remain.
        player.CheckForInitilization(start);
        Assert.Equal(400, player.MoneyValue);
        Assert.Equal([WeaponType.Revolver, WeaponType.TommyGun], player.AvailableWeapons);
        Assert.Empty(warnings);
        host.Dispose();
    }

    /// <summary>
    /// Holds one field for each kind of value that needs care in JSON, such as structs, nested
    /// objects, nulls, infinity and keys that are enums. Neighbour is the exception: a link to
    /// another record can't be saved, and the first test uses it to make one record fail.
    /// </summary>
    sealed class Garage : AssetRecord
    {
        public float Fuel, Range = 1;
        public Lease? Lease;
        public Dictionary<string, Place> Yards = [];
        public string Sign = "", Owner = null!;
        public Place Door;
        public List<Place> Lamps = [];
        public AssetRecord? Neighbour;
        public int[] Spaces = [];
        public int? Rent;
        public List<string?> Guests = [];
        public Vector3 Gate;
        public Quaternion Turn;
        public ItemSettingFlags Rules;
        public WeaponDataDictionary Safe = [];
        public long Mileage;
        public Permit Permit;
    }

    enum Permit : ulong
    {
        None,
        /// <summary>
        /// Larger than a long can hold, so writing the enum by way of a signed number would not do.
        /// </summary>
        Everywhere = ulong.MaxValue,
    }

    sealed class Lease
    {
        public int Months;
        public Lease? Next;
    }

    record struct Place(float X, float Z, string Street);

    [Fact]
    public void Fractions_texts_and_plain_values_are_saved_and_a_record_that_cannot_be_saved_is_named()
    {
        var garage = new Garage
        {
            Fuel = 0.25f,
            Range = float.PositiveInfinity,
            Sign = "\"Open\"",
            Door = new(1.5f, -2, "Quay"),
            Lamps = [new(3, 4, "")],
            Lease = new() { Months = 12, Next = new() { Months = 3 } },
            Yards = { ["north"] = new(5, 6, "Hill") },
            Spaces = [7, 8],
            Rent = 9,
            Guests = ["Bob", null],
            Gate = new(1, 2, 3),
            Turn = Quaternion.Identity,
            Rules = ItemSettingFlags.NoFlags | ItemSettingFlags.AllowDuplicate,
            Safe = { [WeaponType.Revolver] = new(6) },
            Mileage = long.MaxValue,
            Permit = Permit.Everywhere,
        };
        var linked = new Garage { Name = "Linked", Neighbour = garage };
        var last = new PersistData { MoneyValue = 3 };
        // The record that fails comes first in the list, so this also shows that the two after it
        // are still saved.
        Assert.Contains("Garage 'Linked'", Assert.Single(LoadAndSave(linked, garage, last)));

        // Owner starts with a name to show that a saved null replaces what was there, and isn't
        // skipped.
        var read = new Garage { Owner = "Ann" };
        var money = new PersistData();
        // Records are matched to the file by their place in the list, so a plain Garage stands in
        // the first place, where the faulty one was.
        Assert.Empty(LoadAndSave(new Garage(), read, money));
        Assert.Equal((0.25f, "\"Open\"", null, new Place(1.5f, -2, "Quay")), (read.Fuel, read.Sign, read.Owner, read.Door));
        Assert.Equal([new Place(3, 4, "")], read.Lamps);
        Assert.Equal((float.PositiveInfinity, 12, 3), (read.Range, read.Lease!.Months, read.Lease.Next!.Months));
        Assert.Equal(new Place(5, 6, "Hill"), read.Yards["north"]);
        Assert.Equal([7, 8], read.Spaces);
        Assert.Equal(["Bob", null], read.Guests);
        // Comparing the whole text covers the fields that are not checked one by one above, such
        // as Safe, Rules and Permit.
        Assert.Equal(RecordText.Write(garage), RecordText.Write(read));
        Assert.Equal(3, money.MoneyValue);
    }

    /// <summary>Vectors were once written like other plain values, with a name for each number.</summary>
    [Fact]
    public void Records_with_vectors_are_read_in_their_old_form_too()
    {
        var read = new Garage();
        RecordText.Read(read, """{"gate":{"x":1,"y":2,"z":-3.5},"turn":{"x":0,"y":1,"z":0,"w":0}}""");
        Assert.Equal((new Vector3(1, 2, -3.5f), new Quaternion(0, 1, 0, 0)), (read.Gate, read.Turn));
        // A vector with a missing number or a text in place of one must be refused, not filled up
        // with zeros.
        foreach (var damaged in (string[])["""{"x":1,"y":2}""", """{"x":1,"y":2,"z":"north"}""", "{}"])
            Assert.Throws<FormatException>(() => RecordText.Read(read, $$"""{"gate":{{damaged}}}"""));
    }

    [Fact]
    public void An_armed_player_and_data_that_contains_itself()
    {
        var armed = new PlayerSpawnDataConfig
        {
            CharacterDatas = [new() { IsPlayer = true, WeaponData = { [WeaponType.TommyGun] = new(30) } }],
        };
        var read = new PlayerSpawnDataConfig();
        Assert.Empty(LoadAndSave(armed));
        Assert.Empty(LoadAndSave(read));
        Assert.Equal(30, read.PlayerCharacterData!.WeaponData[WeaponType.TommyGun].Ammo);

        var endless = new Garage { Lease = new() };
        endless.Lease.Next = endless.Lease;
        // The file now holds a PlayerSpawnDataConfig. Loading that into a Garage could give a
        // warning of its own, and just the one about the lease that contains itself is expected.
        File.Delete(Path.Combine(folder, "Mixed_0.pso"));
        Assert.Contains("Garage", Assert.Single(LoadAndSave(endless)));
    }

    /// <summary>Settings and the road editor's network use the same types as records, but enums have their names there.</summary>
    [Fact]
    public void What_is_written_as_a_setting_can_be_read_again()
    {
        object[] values =
        [
            true, 3, 0.25f, "Quay", WeaponType.TommyGun, new Vector2(1, 2), new Vector3(1, 2, 3), Quaternion.Identity, new[] { 1, 2 },
            new List<Vector3> { Vector3.One }, new Dictionary<WeaponType, float> { [WeaponType.Revolver] = 2 },
            new Streethaul.Sim.Roads.TrafficGroupMask(),
        ];
        foreach (var value in values)
        {
            var type = value.GetType();
            var text = SettingsText.WriteValue(value, type)!.ToJsonString();
            var read = SettingsText.ReadValue(JsonNode.Parse(text), type);
            // Lists and dictionaries are not equal by content, so the value that was read is
            // written once more and the texts are compared, together with the type.
            Assert.Equal((type, text), (read?.GetType(), SettingsText.WriteValue(read, type)?.ToJsonString()));
            // Value types must look the same in a record, so both writers have to be changed
            // together.
            if (type.IsValueType)
                Assert.Equal(text, JsonSerializer.Serialize(value, type, RecordJson.Options));
        }
    }

    [Fact]
    public void A_file_is_a_stream_of_one_text()
    {
        // Starting without a file and stopping again is enough to write one.
        Start().Host.Dispose();
        var text =
            """{"availableCharacters":[],"availableWeapons":[],"selectedCharacters":[],"selectedWeapons":[],"moneyValue":7,"isInitialzed":false}""";
        // The length takes two bytes of 7 bits each, lowest first, and the top bit says that more
        // follow. This text has 129 characters: 129 & 0x7F is 1, with 0x80 that makes 0x81, and
        // the second byte adds 1 * 128. The form holds for lengths from 128 to 255.
        Assert.Equal([.. header, (byte)(text.Length & 0x7F | 0x80), 1, .. Encoding.UTF8.GetBytes(text), 11], File.ReadAllBytes(SavedFile));
    }

    /// <summary>
    /// Each file is broken at a different stage of reading. "cut off" loses the final byte and five
    /// characters of text, "a length without end" has more bytes than a 32-bit length can take, and
    /// "more than it holds" claims 2147483647 bytes where two follow. Some have a good moneyValue
    /// of 9 next to a bad value, to show that a record is not taken over in part.
    /// </summary>
    public static TheoryData<string, byte[]> OddFiles => new()
    {
        { "empty", [] },
        { "cut off", WithText("""{"moneyValue":9}""")[..^6] },
        { "another kind", Encoding.UTF8.GetBytes("""{"moneyValue":9}""") },
        { "a length without end", [.. header, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 1] },
        { "more than it holds", [.. header, 0xFF, 0xFF, 0xFF, 0xFF, 0x07, (byte)'{', (byte)'}', 11] },
        { "no JSON", WithText("""{"moneyValue":""") },
        { "another record", WithText("""{"startMoneyValue":9}""") },
        { "a value of another type", WithText("""{"moneyValue":9,"availableWeapons":"all"}""") },
        { "a weapon that doesn't exist", WithText("""{"moneyValue":9,"availableWeapons":[1,77]}""") },
        { "too much money", WithText("""{"moneyValue":99999999999}""") },
    };

    [Theory]
    [MemberData(nameof(OddFiles))]
    public void A_damaged_or_foreign_file_changes_nothing(string what, byte[] file)
    {
        File.WriteAllBytes(SavedFile, file);
        var (host, player, warnings) = Start();
        Assert.True(warnings.Length == 1, what);
        // The 7 is what AddPlayer gives before loading, so it means that nothing came from the
        // file.
        Assert.Equal((7, 0), (player.MoneyValue, player.AvailableWeapons.Count));
        host.Dispose();
    }

    [Fact]
    public void Of_two_running_games_only_the_first_saves_what_was_earned()
    {
        var (first, player, _) = Start();
        var said = new List<string>();
        var (second, other, _) = Start(said);
        player.MoneyValue = 100;
        other.MoneyValue = 50;
        // The second game stops last and would win if it simply wrote its 50 over the file. Its
        // player is told once that this game doesn't save.
        first.Dispose();
        second.Dispose();
        Assert.Single(said);
        var (third, kept, _) = Start(said);
        third.Dispose();
        // The third game starts after both have ended, so it can save again: it reads the 100 and
        // adds no message.
        Assert.Equal((100, 1), (kept.MoneyValue, said.Count));
    }

    [Fact]
    public void Who_has_earned_nothing_leaves_what_he_has_earned_on_another_computer()
    {
        Start().Host.Dispose();
        // Latin1 maps each byte to one character and back, so the bytes around the text survive.
        // Replacing 7 by 9 keeps the length, which is stored in front of the text.
        var text = Encoding.Latin1.GetString(File.ReadAllBytes(SavedFile));
        var newer = Encoding.Latin1.GetBytes(text.Replace("\"moneyValue\":7", "\"moneyValue\":9"));
        // Makes sure that the replacement found something, or the rest would prove nothing.
        Assert.NotEqual(File.ReadAllBytes(SavedFile), newer);
        var said = new List<string>();
        var (host, _, _) = Start(said);
        // The file changes while the game runs. As the player has earned nothing since the start,
        // stopping must not write the old 7 over the 9.
        File.WriteAllBytes(SavedFile, newer);
        host.Dispose();
        (host, var player, _) = Start(said);
        host.Dispose();
        Assert.Equal(9, player.MoneyValue);
        Assert.Empty(said);
    }

    [Fact]
    public void What_was_earned_outlives_a_full_disk_and_a_change_of_scene()
    {
        Assert.SkipUnless(File.Exists("/dev/full"), "Needs the device that is always full.");
        var said = new List<string>();
        var (host, player, _) = Start(said);
        NoticeBanner.ShowFor(host);
        player.MoneyValue = 100;
        // Saving writes to a file with ".new" at its end first. A link from there to the full
        // device makes that write fail as on a full disk.
        void FillDisk() => File.CreateSymbolicLink(SavedFile + ".new", "/dev/full");
        FillDisk();
        // Loading another scene removes the saver, which makes it save.
        host.Load("Empty", _ => { });
        Assert.Equal(["Your earnings could not be saved: is the disk full?"], said);
        host.Step(0.02f);
        Assert.Contains(host.FindAll<Label>(), label => label.Text == said[0] && label.Object.Scene == host.ActiveScene);
        // Creating a link fails where one exists, so this works because the failed save has
        // cleared the first one away.
        FillDisk();
        // The new record starts with 7 but gets the 100 from the running host, as there is still
        // no file to read it from.
        Assert.Equal(100, AddPlayer(host).MoneyValue);
        Assert.False(File.Exists(SavedFile));
        // Now no link is in the way, so what was held back reaches the file when the game stops.
        host.Dispose();
        (host, player, _) = Start();
        Assert.Equal(100, player.MoneyValue);
        host.Dispose();
    }

    [Fact]
    public void Money_from_a_crate_is_saved_at_once_or_the_player_reads_why_it_is_not()
    {
        Assert.SkipUnless(File.Exists("/dev/full"), "Needs the device that is always full.");
        var path = Path.Combine(folder, "Samples_0.pso");
        var said = new List<string>();
        var (host, _, _) = Start(said);
        host.Load("On foot", static scene => scene.Create("Money").Add<Money>());
        // The link is for the file of the samples' own money, not for the one that Start uses.
        File.CreateSymbolicLink(path + ".new", "/dev/full");
        // An entity with these two components stands for a crate that was just picked up.
        DefaultWorldHolder.Of(host).Entities.Create(ComponentType.Of<ItemComponent>(), ComponentType.Of<ItemTakenTag>());
        host.StepFor(2, 0.1f);
        Assert.Equal(["Your earnings could not be saved: is the disk full?"], said);
        host.StepFor(11, 0.1f);
        // Read before the host is disposed, to show that saving is tried again during play and
        // doesn't wait for the end.
        Assert.Contains("\"moneyValue\":100", File.ReadAllText(path));
        host.Dispose();
    }

    /// <summary>Returns the warnings.</summary>
    string[] LoadAndSave(params AssetRecord[] records)
    {
        using var host = new Host();
        host.SetService(new PersistentFolder(folder));
        DataSaver saver = null!;
        host.Load("Saved", scene => saver = scene.Create("Saver").Add<DataSaver>(s =>
        {
            s.persisterName = "Mixed";
            s.objectsToPersist = [.. records];
        }));
        // Disabling the saver makes it save while the host is still there, so the log holds the
        // warnings of both loading and saving.
        saver.Enabled = false;
        return host.LogLines.Of(LogLevel.Warning);
    }

    /// <summary>Starts with a player who has money of 7.</summary>
    /// <param name="said">Receives what the player reads.</param>
    (Host Host, PersistData Player, string[] Warnings) Start(List<string>? said = null)
    {
        var host = new Host();
        // Subscribed before the scene is loaded, so that messages from loading are caught too. The
        // warnings, in contrast, are a copy taken right after loading, and later ones are not in
        // it.
        Notices.Of(host).Said += message => said?.Add(message);
        host.SetService(new PersistentFolder(folder));
        return (host, AddPlayer(host), host.LogLines.Of(LogLevel.Warning));
    }

    static PersistData AddPlayer(Host host)
    {
        // The money is set before the scene is loaded, so a readable file replaces it and a faulty
        // one leaves it at 7.
        var player = new PersistData { MoneyValue = 7 };
        host.Load("Saved", scene => scene.Create("Saver").Add<DataSaver>(s =>
        {
            s.persisterName = "Player";
            s.objectsToPersist = [player];
        }));
        return player;
    }

    /// <summary>
    /// The length is a single byte here, so the text must be plain ASCII with fewer than 128
    /// characters.
    /// </summary>
    static byte[] WithText(string text) => [.. header, (byte)text.Length, .. Encoding.UTF8.GetBytes(text), 11];
}
