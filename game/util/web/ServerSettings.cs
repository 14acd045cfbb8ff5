namespace Streethaul.Util;

/// <summary>
/// The servers that the running game uses. A host is written without a protocol, and may include a port. An empty host means that the
/// game does without this service. <see cref="Config"/> makes addresses of them.
/// </summary>
public sealed class ServerSettings
{
    /// <summary>Stands for a service inside the program, which knows the cities that come with the game.</summary>
    public const string BuiltIn = "built-in";

    public string MapHost { get; set; } = BuiltIn;
    public string DirectionsHost { get; set; } = BuiltIn;

    /// <summary>Sent with each request for a map tile, because map services want to know who uses them.</summary>
    public string WebSite { get; set; } = "https://streethaul.example/";

    public string ApiHost { get; set; } = "";
    public string ApiTestHost { get; set; } = "";

    /// <summary>A host that answers an ordinary request with status 204 if there is a network.</summary>
    public string ConnectivityCheck { get; set; } = "";

    /// <summary>Whether requests are sent over a secure connection.</summary>
    public bool UseHttps { get; set; } = true;

    /// <summary>Time after which a request for a map tile or a route has failed.</summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(30);

    public static ServerSettings Current => Host.Current?.ServiceOrNew<ServerSettings>() ?? new();
}
