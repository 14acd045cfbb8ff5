namespace Streethaul.Util;

/// <summary>Beginnings of all web addresses, made from the running game's <see cref="ServerSettings"/>.</summary>
public static class Config
{
    public const int APP_VERSION = 1000000;
    public const string URL_PROTOCOL_SECURE = "https://";
    public const string URL_PROTOCOL_STANDARD = "http://";

    public static bool USE_SECURE_PROTOCOL
    {
        get => ServerSettings.Current.UseHttps;
        set => ServerSettings.Current.UseHttps = value;
    }

    public static bool ENABLE_TEST_SERVER { get; set; }

    /// <summary>Asked afresh for every address, because it can change while the game runs.</summary>
    public static string URL_PROTOCOL => USE_SECURE_PROTOCOL ? URL_PROTOCOL_SECURE : URL_PROTOCOL_STANDARD;

    public static string API_URL => ENABLE_TEST_SERVER ? API_TEST_DOMAIN : API_DOMAIN;
    public static string API_DOMAIN => ServerSettings.Current.ApiHost;
    public static string API_TEST_DOMAIN => ServerSettings.Current.ApiTestHost + "/api";
    public static string API_DOMAIN_MAPDATA => ServerSettings.Current.MapHost;
    public static string API_DOMAIN_DIRECTIONS => ServerSettings.Current.DirectionsHost + "/ors/";
}
