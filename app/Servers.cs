using System.Text.Json;
using Streethaul.Desktop;
using Streethaul.Engine;
using Streethaul.Maps;
using Streethaul.Shell;
using Streethaul.Util;

namespace Streethaul.App;

/// <summary>Connects a game with the map and directions services that the player's settings name, or with the ones in the box.</summary>
public static class Servers
{
    const string SettingsFile = "settings.json";
    static readonly JsonSerializerOptions Lenient =
        new(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    public static void Connect(Host host) => Connect(host, ReadSettings(Path.Combine(AppContext.BaseDirectory, SettingsFile)));

    public static void Connect(Host host, ServerSettings settings)
    {
        host.SetService(settings);
        var services = new BuiltInServices();
        host.Web.AnswerInside(ServerSettings.BuiltIn, question =>
        {
            var answer = services.Answer(question.Address);
            return new(answer.Status, [new("Content-Type", answer.ContentType)], answer.Body);
        });

        var places = settings.MapHost == ServerSettings.BuiltIn ? StartPlaces.BuiltIn : StartPlaces.Worldwide;
        host.ServiceOrNew<GameAssets>().locationData.Items = [.. places.Select((place, i) => new LocationDefinition
        {
            location = (eLocation)i,
            locationName = place.Name,
            latitude = place.Latitude,
            longitude = place.Longitude,
        })];
    }

    internal static ServerSettings ReadSettings(string file)
    {
        if (!File.Exists(file))
            return new();
        try
        {
            var settings = JsonSerializer.Deserialize<ServerSettings>(File.ReadAllText(file), Lenient) ?? new();
            CheckHost(file, "mapHost", settings.MapHost);
            CheckHost(file, "directionsHost", settings.DirectionsHost);
            return settings;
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
}
