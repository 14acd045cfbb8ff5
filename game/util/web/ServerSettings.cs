namespace Streethaul.Util;

/// <summary>
/// The servers the game asks. Hosts are written without a protocol and may have a port; an empty one is a service nobody
/// offers. Belongs to the running game, see <see cref="Config"/>.
/// </summary>
public sealed class ServerSettings
{
    /// <summary>Answered inside the program with the cities that come with the game.</summary>
    public const string BuiltIn = "built-in";

    public string MapHost { get; set; } = BuiltIn;
    public string DirectionsHost { get; set; } = BuiltIn;

    /// <summary>Sent along when a map tile is asked for, as map services want to know who uses them.</summary>
    public string WebSite { get; set; } = "https://streethaul.example/";

    public string ApiHost { get; set; } = "";
    public string ApiTestHost { get; set; } = "";

    /// <summary>Answers an ordinary request with status 204 when there is a network.</summary>
    public string ConnectivityCheck { get; set; } = "";

    /// <summary>Whether servers are asked over a secure connection.</summary>
    public bool UseHttps { get; set; } = true;

    /// <summary>How long a tile or a way may take before the service counts as silent.</summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(30);

    public static ServerSettings Current => Host.Current?.ServiceOrNew<ServerSettings>() ?? new();
}
