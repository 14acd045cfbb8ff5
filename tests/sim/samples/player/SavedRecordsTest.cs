using System.Text;
using Streethaul.Engine;
using Streethaul.Sim.Samples;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Money and weapons of the samples' player are saved in a file.</summary>
public sealed class SavedRecordsTest : IDisposable
{
    /// <summary>The bytes of the file before the length of its text.</summary>
    static readonly byte[] header = Convert.FromHexString("0001000000FFFFFFFF0100000000000000" + "0601000000");

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-").FullName;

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
        player.CheckForInitilization(start);
        Assert.Equal(400, player.MoneyValue);
        Assert.Equal([WeaponType.Revolver, WeaponType.TommyGun], player.AvailableWeapons);
        Assert.Empty(warnings);
        host.Dispose();
    }

    sealed class Garage : AssetRecord
    {
        public float Fuel, Range = 1;
        public Lease? Lease;
        public Dictionary<string, Place> Yards = [];
        public string Sign = "", Owner = null!;
        public Place Door;
        public List<Place> Lamps = [];
        public AssetRecord? Neighbour;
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
        };
        var linked = new Garage { Name = "Linked", Neighbour = garage };
        var last = new PersistData { MoneyValue = 3 };
        Assert.Contains("Garage 'Linked'", Assert.Single(LoadAndSave(linked, garage, last)));

        var read = new Garage { Owner = "Ann" };
        var money = new PersistData();
        Assert.Empty(LoadAndSave(new Garage(), read, money));
        Assert.Equal((0.25f, "\"Open\"", "Ann", new Place(1.5f, -2, "Quay")), (read.Fuel, read.Sign, read.Owner, read.Door));
        Assert.Equal([new Place(3, 4, "")], read.Lamps);
        Assert.Equal((float.PositiveInfinity, 12, 3), (read.Range, read.Lease!.Months, read.Lease.Next!.Months));
        Assert.Equal(new Place(5, 6, "Hill"), read.Yards["north"]);
        Assert.Equal(3, money.MoneyValue);
    }

    [Fact]
    public void A_file_is_a_stream_of_one_text()
    {
        Start().Host.Dispose();
        var text =
            """{"availableCharacters":[],"availableWeapons":[],"selectedCharacters":[],"selectedWeapons":[],"moneyValue":7,"isInitialzed":false}""";
        Assert.Equal([.. header, (byte)(text.Length & 0x7F | 0x80), 1, .. Encoding.UTF8.GetBytes(text), 11], File.ReadAllBytes(SavedFile));
    }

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
        first.Dispose();
        second.Dispose();
        Assert.Single(said);
        var (third, kept, _) = Start(said);
        third.Dispose();
        Assert.Equal((100, 1), (kept.MoneyValue, said.Count));
    }

    [Fact]
    public void What_was_earned_outlives_a_full_disk_and_a_change_of_scene()
    {
        Assert.SkipUnless(File.Exists("/dev/full"), "Needs the device that is always full.");
        var said = new List<string>();
        var (host, player, _) = Start(said);
        player.MoneyValue = 100;
        void FillDisk() => File.CreateSymbolicLink(SavedFile + ".new", "/dev/full");
        FillDisk();
        host.Load("Empty", _ => { });
        Assert.Equal(["Your earnings could not be saved: is the disk full?"], said);
        FillDisk();
        Assert.Equal(100, AddPlayer(host).MoneyValue);
        Assert.False(File.Exists(SavedFile));
        host.Dispose();
        (host, player, _) = Start();
        Assert.Equal(100, player.MoneyValue);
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
        saver.Enabled = false;
        return host.LogLines.Of(LogLevel.Warning);
    }

    /// <summary>Starts with a player who has money of 7.</summary>
    /// <param name="said">Receives what the player reads.</param>
    (Host Host, PersistData Player, string[] Warnings) Start(List<string>? said = null)
    {
        var host = new Host();
        Notices.Of(host).Said += message => said?.Add(message);
        host.SetService(new PersistentFolder(folder));
        return (host, AddPlayer(host), host.LogLines.Of(LogLevel.Warning));
    }

    static PersistData AddPlayer(Host host)
    {
        var player = new PersistData { MoneyValue = 7 };
        host.Load("Saved", scene => scene.Create("Saver").Add<DataSaver>(s =>
        {
            s.persisterName = "Player";
            s.objectsToPersist = [player];
        }));
        return player;
    }

    static byte[] WithText(string text) => [.. header, (byte)text.Length, .. Encoding.UTF8.GetBytes(text), 11];
}
