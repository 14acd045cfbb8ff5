using Streethaul.App;
using Streethaul.Desktop;
using Streethaul.Shell;
using Xunit;

namespace Streethaul.Tests.Shell;

public sealed class WebLinksTest : IDisposable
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

    [Fact]
    public void The_game_has_no_links_by_default() => Assert.Equal(new GameLinks(), SettingsFile.Read().Links);
}
