/*
 * Connects a host to its map and directions services. The settings become a service of the host,
 * questions to the built-in address are answered inside the process, and the garage locations are
 * filled from the list that suits the map source.
 */
using Streethaul.Engine;
using Streethaul.Maps;
using Streethaul.Shell;
using Streethaul.Util;

namespace Streethaul.App;

/// <summary>Connects the game with the services for maps and directions: those from the settings, or the built-in ones.</summary>
public static class Servers
{
    public static void Connect(Host host) => Connect(host, SettingsFile.Read().Servers);

    public static void Connect(Host host, ServerSettings settings)
    {
        host.SetService(settings);
        var services = new BuiltInServices();
        // Registered whatever the settings say, as the map host and the directions host are chosen
        // separately and only one may be built-in.
        host.Web.AnswerLocally(ServerSettings.BuiltIn, question =>
        {
            var answer = services.Answer(question.Address);
            return new(answer.Status, [new("Content-Type", answer.ContentType)], answer.Body);
        });

        var places = settings.MapHost == ServerSettings.BuiltIn ? GaragePlaces.BuiltIn : GaragePlaces.Worldwide;
        // The position in the list becomes the eLocation value, so the order of the places
        // matters: the third one gets (eLocation)2.
        host.ServiceOrNew<GameAssets>().locationData.Items = [.. places.Select((place, i) => new LocationDefinition
        {
            location = (eLocation)i,
            locationName = place.Name,
            latitude = place.Latitude,
            longitude = place.Longitude,
        })];
    }
}
