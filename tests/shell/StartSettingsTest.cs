using Streethaul.App;
using Streethaul.Desktop;
using Streethaul.Shell;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests.Shell;

/// <summary>What the player enters in settings.json and on the command line.</summary>
public sealed class StartSettingsTest : IDisposable
{
    readonly string file = Path.GetTempFileName();

    public void Dispose() => File.Delete(file);

    [Theory]
    [InlineData("https://chat.example/invite?to=us", true)]
    [InlineData("http://chat.example", true)]
    [InlineData("ftp://chat.example/file", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/usr/bin/env", false)]
    [InlineData("chat.example", false)]
    public void Only_web_addresses_are_opened_or_read_from_the_settings(string link, bool isOpened)
    {
        var opened = new List<string>();
        new SystemBrowser(opened.Add).Open(link);
        Assert.Equal(isOpened ? 1 : 0, opened.Count);

        File.WriteAllText(file, $$"""{ "chatInvite": "{{link}}" }""");
        if (isOpened)
            Assert.Equal(new GameLinks(link), SettingsFile.Read(file).Links);
        else
            Assert.Contains("chatInvite", Assert.Throws<StartFailure>(() => SettingsFile.Read(file)).Message);
    }

    [Theory]
    [InlineData("mapHost", "Built-In", ServerSettings.BuiltIn)]
    [InlineData("MapHost", "maps.example.org", "maps.example.org")]
    [InlineData("mapHost", "127.0.0.1:8080/tiles", "127.0.0.1:8080/tiles")]
    [InlineData("mapHost", "[::1]:8080", "[::1]:8080")]
    [InlineData("mapHost", "https://maps.example.org", null)]
    [InlineData("mapHost", "http:/maps.example.org", null)]
    [InlineData("mapHost", "maps.example.org?key=1", null)]
    [InlineData("mapHost", "maps.example.org#a", null)]
    [InlineData("mapHost", "me:secret@maps.example.org", null)]
    [InlineData("mapHost", "maps.example.org:99999", null)]
    [InlineData("mapHots", "maps.example.org", null)]
    public void A_host_that_cannot_work_is_refused(string name, string host, string? used)
    {
        File.WriteAllText(file, $$"""{ "{{name}}": "{{host}}" }""");
        if (used is null)
            Assert.Contains($"\"{name}\"", Assert.Throws<StartFailure>(() => SettingsFile.Read(file)).Message);
        else
            Assert.Equal(used, SettingsFile.Read(file).Servers.MapHost);
    }

    [Theory]
    [InlineData("00:00:05", true)]
    [InlineData("-00:00:05", false)]
    [InlineData("00:00:00", false)]
    [InlineData("30", false)] // days
    [InlineData("999999.00:00:00", false)]
    public void A_patience_with_which_no_map_would_load_is_refused(string patience, bool isRight)
    {
        File.WriteAllText(file, $$"""{ "patience": "{{patience}}" }""");
        if (isRight)
            Assert.Equal(TimeSpan.Parse(patience), SettingsFile.Read(file).Servers.Patience);
        else
            Assert.Contains("\"patience\"", Assert.Throws<StartFailure>(() => SettingsFile.Read(file)).Message);
    }

    [Theory]
    [InlineData(false, "--stats", "--drive")]
    [InlineData(false, "--capture", "-h")]
    [InlineData(false, "--seed")]
    [InlineData(true, "--seed", "-5")]
    public void An_option_does_not_take_the_next_one_for_its_value(bool isRight, params string[] words)
    {
        if (isRight)
            Assert.Equal(-5, Options.Read(words).Seed);
        else
            Assert.Equal($"{words[0]} needs a value.", Assert.Throws<WrongOption>(() => Options.Read(words)).Message);
    }

    [Fact]
    public void The_game_has_no_links_by_default() => Assert.Equal(new GameLinks(), SettingsFile.Read().Links);
}
