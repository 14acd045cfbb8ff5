using System.Reflection;
using System.Text.Json;
using System.Text.RegularExpressions;
using Streethaul.Desktop;
using Streethaul.Shell;
using Streethaul.Util;

namespace Streethaul.App;

/// <summary>Reads settings.json beside the program: the services that the game uses, and the web pages that its buttons open.</summary>
static partial class SettingsFile
{
    const string Name = "settings.json";

    /// <summary>With less time for a service, no map would load.</summary>
    static readonly TimeSpan shortestPatience = TimeSpan.FromSeconds(1);

    /// <summary>With more time for a service, the player would wait in vain.</summary>
    static readonly TimeSpan longestPatience = TimeSpan.FromMinutes(10);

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
            CheckNames(file, text);
            var servers = JsonSerializer.Deserialize<ServerSettings>(text, lenient) ?? new();
            servers.MapHost = ReadHost(file, "mapHost", servers.MapHost);
            servers.DirectionsHost = ReadHost(file, "directionsHost", servers.DirectionsHost);
            CheckPatience(file, servers.Patience);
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

    /// <summary>
    /// Throws if the file names a setting that doesn't exist. Otherwise a misspelt name would have no effect, and nobody would know why.
    /// </summary>
    static void CheckNames(string file, string text)
    {
        var known = new[] { typeof(ServerSettings), typeof(GameLinks) }
            .SelectMany(static type => type.GetProperties(BindingFlags.Public | BindingFlags.Instance))
            .Select(static setting => JsonNamingPolicy.CamelCase.ConvertName(setting.Name))
            .ToArray();
        foreach (var (name, _) in JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(text, lenient) ?? [])
            if (!known.Contains(name, StringComparer.OrdinalIgnoreCase))
                throw new StartFailure($"{file}: there is no setting \"{name}\"; there are: {string.Join(", ", known)}.");
    }

    static void CheckPatience(string file, TimeSpan patience)
    {
        if (patience < shortestPatience || patience > longestPatience)
            throw new StartFailure(
                $"{file}: \"patience\" must be a time from \"{shortestPatience}\" to \"{longestPatience}\", not \"{patience}\".");
    }

    static string ReadHost(string file, string name, string? host)
    {
        if (ServerSettings.BuiltIn.Equals(host, StringComparison.OrdinalIgnoreCase))
            return ServerSettings.BuiltIn;
        if (host is null || !HostForm().IsMatch(host) || !Uri.TryCreate($"http://{host}/", UriKind.Absolute, out _))
            throw new StartFailure($"{file}: \"{name}\" must be \"built-in\" or a host such as \"maps.example.org\", not \"{host}\".");
        return host;
    }

    /// <summary>
    /// A host's name or IP address, perhaps with a port and a folder. Other parts of a web address, such as a query, would be lost.
    /// </summary>
    [GeneratedRegex(@"^(\[[0-9a-fA-F:.]+\]|[^/\\?#@:\s\[\]]+)(:[0-9]+)?(/[^/\\?#\s]+)*$")]
    private static partial Regex HostForm();

    static void CheckLink(string file, string name, string? link)
    {
        if (link != "" && SystemBrowser.WebAddress(link) is null)
            throw new StartFailure(
                $"{file}: \"{name}\" must be empty or an address such as \"https://example.org/invite\", not \"{link}\".");
    }
}
