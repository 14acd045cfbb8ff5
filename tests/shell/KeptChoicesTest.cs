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
        var host = Start();
        for (var step = 1; step <= 10; step++)
        {
            MachineSettings.Of(host).Change(settings => settings.MasterVolume = step / 20f);
            Preferences.Of(host)[Choice] = step.ToString();
            host.Step(0.02f);
        }
        Assert.Empty(Directory.GetFiles(folder)); // A slider that is dragged must not write the file in every frame.
        host.Load("Another", static _ => { });
        if (!isKilled)
            host.Dispose();
        else
            for (var frame = 0; frame < 60; frame++)
                host.Step(0.02f);

        using var next = Start();
        Assert.Equal((0.5f, "10"), (MachineSettings.Of(next).MasterVolume, Preferences.Of(next)[Choice]));
        Assert.Equal(2, Directory.GetFiles(folder).Length);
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
                first.StepFor(2, 0.1f);
            }
            Preferences.Of(first)["of both"] = "new";
        }
        using var next = Start();
        var settings = MachineSettings.Of(next);
        Assert.Equal((0.25f, 0.75f), (settings.MasterVolume, settings.MusicVolume));
        Assert.Equal(("second", "new"), (Preferences.Of(next)[Choice], Preferences.Of(next)["of both"]));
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
