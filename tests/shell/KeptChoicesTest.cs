/*
 * Checks what two stores in one folder keep between starts: MachineSettings in machine.json and
 * Preferences in choices.json. Each call of Start stands for a new start of the game on the same
 * folder. Changes wait in memory at first; they reach the disk after some more frames or when the
 * host is disposed. The tests interrupt that path with a killed game, a second running game, a
 * locked file and damaged content.
 */
using Streethaul.Engine;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests.Shell;

/// <summary>Settings of this machine, and values that samples store for later starts.</summary>
public sealed class KeptChoicesTest : IDisposable
{
    const string Choice = "a choice";

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-choices").FullName;

    string SettingsPath => Path.Combine(folder, "machine.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Choices_are_kept_for_the_next_start_even_if_the_game_is_killed(bool isKilled)
    {
        // Not in a using statement, because the killed game must stay undisposed until the next
        // start has read the files.
        var host = Start();
        for (var step = 1; step <= 10; step++)
        {
            MachineSettings.Of(host).Change(settings => settings.MasterVolume = step / 20f);
            Preferences.Of(host)[Choice] = step.ToString();
            host.Step(0.02f);
        }
        Assert.Empty(Directory.GetFiles(folder)); // A slider that is dragged must not write the file in every frame.
        // Changes that are still waiting must survive a change of scene.
        host.Load("Another", static _ => { });
        if (!isKilled)
            host.Dispose();
        else
            for (var frame = 0; frame < 60; frame++)
                host.Step(0.02f);

        using var next = Start();
        Assert.Equal((0.5f, "10"), (MachineSettings.Of(next).MasterVolume, Preferences.Of(next)[Choice]));
        // Just the two stores, with no temporary file left behind.
        Assert.Equal(2, Directory.GetFiles(folder).Length);
        // Comes after the checks, so that anything written here can't help them pass.
        if (isKilled)
            host.Dispose();
    }

    [Fact]
    public void Two_running_games_keep_what_each_of_them_changes()
    {
        using (var first = Start())
        {
            Preferences.Of(first)["of both"] = "old";
            using (var second = Start())
            {
                MachineSettings.Of(first).Change(static settings => settings.MasterVolume = 0.25f);
                MachineSettings.Of(second).Change(static settings => settings.MusicVolume = 0.75f);
                Preferences.Of(second)[Choice] = "second";
                // The first game writes while the second still holds its own changes. The second
                // writes when it is disposed, and the first once more after that. Each must
                // therefore add its changes to the file and not replace it with what it read at
                // its start.
                first.StepFor(2, 0.1f);
            }
            Preferences.Of(first)["of both"] = "new";
        }
        using var next = Start();
        var settings = MachineSettings.Of(next);
        Assert.Equal((0.25f, 0.75f), (settings.MasterVolume, settings.MusicVolume));
        Assert.Equal(("second", "new"), (Preferences.Of(next)[Choice], Preferences.Of(next)["of both"]));
    }

    /// <summary>A newer version has written a setting that this one doesn't know, and somebody has written another one twice.</summary>
    [Fact]
    public void Settings_of_a_newer_version_are_kept_and_a_repeated_name_does_no_harm()
    {
        // Of a repeated name the last value counts, so 0.2 is expected below.
        File.WriteAllText(SettingsPath, """{ "Brightness": 0.3, "MusicVolume": 0.1, "MusicVolume": 0.2 }""");
        using (var host = Start())
        {
            // The change forces the file to be written anew; without it, the unknown setting would
            // be kept by mere inaction.
            MachineSettings.Of(host).Change(static settings => settings.MasterVolume = 0.25f);
            host.StepFor(2, 0.1f);
            Assert.Empty(host.LogLines.Of(LogLevel.Warning));
        }
        Assert.Contains("\"Brightness\": 0.3", File.ReadAllText(SettingsPath));
        using var next = Start();
        Assert.Equal((0.25f, 0.2f), (MachineSettings.Of(next).MasterVolume, MachineSettings.Of(next).MusicVolume));
    }

    /// <summary>Programs that synchronise or scan files do that for a moment.</summary>
    [Fact]
    public void A_choice_is_kept_although_another_program_holds_the_file_at_the_end()
    {
        // Creates the file, which must exist before it can be opened and held.
        using (var host = Start())
            Preferences.Of(host)[Choice] = "old";
        FileStream? held = null;
        // Has no due time yet. It fires on another thread, which matters because the main thread
        // will be busy disposing the host when the file has to be let go.
        using var letsGo = new System.Threading.Timer(_ => held?.Dispose());
        using (var host = Start())
        {
            Preferences.Of(host)[Choice] = "newest";
            // Opened after the change and before any step, so the write falls into Dispose. That
            // has to keep trying for about 300 milliseconds.
            held = File.Open(Path.Combine(folder, "choices.json"), FileMode.Open, FileAccess.Read, FileShare.None);
            letsGo.Change(300, Timeout.Infinite);
        }
        using var next = Start();
        Assert.Equal("newest", Preferences.Of(next)[Choice]);
    }

    [Fact]
    public void A_removed_choice_is_gone_at_the_next_start()
    {
        using (var host = Start())
            Preferences.Of(host)[Choice] = "old";
        using (var host = Start())
            Preferences.Of(host)[Choice] = null;
        using var next = Start();
        Assert.Null(Preferences.Of(next)[Choice]);
    }

    [Fact]
    public void A_choice_that_is_not_a_text_is_put_aside_once_and_costs_no_other()
    {
        var path = Path.Combine(folder, "choices.json");
        // With two dollar signs, only the double braces insert a value; the single ones belong to
        // the JSON.
        const string Damaged = $$"""{ "{{Choice}}": "old", "odd": { "a": 5 } }""";
        File.WriteAllText(path, Damaged);
        for (var start = 1; start <= 3; start++)
        {
            using var host = Start();
            Assert.Equal(("old", null), (Preferences.Of(host)[Choice], Preferences.Of(host)["odd"]));
            // This change gets a sound file written, so the second and third starts find nothing
            // to warn about and put nothing more aside.
            Preferences.Of(host)["last start"] = start.ToString();
            Assert.Equal(start == 1 ? 1 : 0, host.LogLines.Of(LogLevel.Warning).Length);
        }
        Assert.Equal(Damaged, File.ReadAllText(Assert.Single(Directory.GetFiles(folder, "*.bad*"))));
    }

    Host Start()
    {
        var host = new Host();
        host.SetService(new PersistentFolder(folder));
        MachineSettings.Load(host, SettingsPath);
        host.Load("Title", static _ => { });
        return host;
    }
}
