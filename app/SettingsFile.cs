using System.Text.Json;
using Streethaul.Desktop;
using Streethaul.Shell;
using Streethaul.Util;

namespace Streethaul.App;

/// <summary>Reads settings.json beside the program: the services that the game uses, and the web pages that its buttons open.</summary>
static class SettingsFile
{
    const string Name = "settings.json";
    static readonly JsonSerializerOptions lenient =
        new(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public static (ServerSettings Servers, GameLinks Links) Read() => Read(Path.Combine(AppContext.BaseDirectory, Name));

    public static (ServerSettings Servers, GameLinks Links) Read(string file)
    {
        if (!File.Exists(file))
            return (new(), new());
        try
        {
            var text = File.ReadAllText(file);
            var servers = JsonSerializer.Deserialize<ServerSettings>(text, lenient) ?? new();
            CheckHost(file, "mapHost", servers.MapHost);
            CheckHost(file, "directionsHost", servers.DirectionsHost);
            var links = JsonSerializer.Deserialize<GameLinks>(text, lenient) ?? new();
            CheckLink(file, "chatInvite", links.ChatInvite);
            CheckLink(file, "feedbackForm", links.FeedbackForm);
            return (servers, links);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new StartFailure($"{file} can't be read: {e.Message}", e);
        }
        catch (JsonException e)
        {
            throw new StartFailure(
                $"{file}, line {e.LineNumber + 1}: here or just before, something is missing or misspelt, such as a comma or a quotation mark.");
        }
    }

    static void CheckHost(string file, string name, string? host)
    {
        if (host is null || host.Contains("://") || !Uri.TryCreate($"http://{host}/", UriKind.Absolute, out _))
            throw new StartFailure($"{file}: \"{name}\" must be \"built-in\" or a host such as \"maps.example.org\", not \"{host}\".");
    }

    static void CheckLink(string file, string name, string? link)
    {
        if (link != "" && SystemBrowser.WebAddress(link) is null)
            throw new StartFailure(
                $"{file}: \"{name}\" must be empty or an address such as \"https://example.org/invite\", not \"{link}\".");
    }
}
