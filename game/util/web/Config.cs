using System.Reflection;

namespace Streethaul.Util;

public enum DEV_SERVERS
{
    TEST_SERVER1,
    TEST_SERVER2,
}

/// <summary>The first parts of all web addresses, derived from the running game's <see cref="ServerSettings"/>.</summary>
public sealed class Config
{
    public const int APP_VERSION = 1000000;
    public const string URL_PROTOCOL_SECURE = "https://";
    public const string URL_PROTOCOL_STANDARD = "http://";

    public static bool USE_SECURE_PROTOCOL
    {
        get => ServerSettings.Current.UseHttps;
        set => ServerSettings.Current.UseHttps = value;
    }

    public static bool ENABLE_ADMIN_SIMULATION { get; set; }
    public static DEV_SERVERS DEV_SERVER { get; set; }
    public static bool ENABLE_TEST_SERVER { get; set; }

    public static readonly List<string> LANGUAGES =
    [
        "Danish", "English", "Portuguese/Brazil", "Spanish", "French",
        "German", "Italian", "Polish", "Turkish", "Russian", "Arabic", "Dutch",
    ];

    /// <summary>The version of the program.</summary>
    public readonly string APP_VERSION_STRING = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "";

    /// <summary>Must be read again for each address, because it can change while the game runs.</summary>
    public static string URL_PROTOCOL => USE_SECURE_PROTOCOL ? URL_PROTOCOL_SECURE : URL_PROTOCOL_STANDARD;

    public static string API_URL => ENABLE_TEST_SERVER ? API_TEST_DOMAIN : API_DOMAIN;
    public static string API_DOMAIN => ServerSettings.Current.ApiHost;
    public static string API_TEST_DOMAIN => ServerSettings.Current.ApiTestHost + "/api";
    public static string API_DOMAIN_MAPDATA => ServerSettings.Current.MapHost;
    public static string API_DOMAIN_DIRECTIONS => ServerSettings.Current.DirectionsHost + "/ors/";
}
