using System.Text.RegularExpressions;
using Streethaul.Engine;
using Streethaul.Util;

namespace Streethaul.Tests.Tiles;

/// <summary>A running game without a window, whose map service is answered by the test.</summary>
static class MapGame
{
    /// <param name="body">Returns the data for a tile, named "column/row". Null makes the request fail with status 500.</param>
    public static Host Start(Func<string, byte[]?> body)
    {
        var host = new Host();
        host.Load("Drive", static _ => { });
        host.Web.AnswerLocally(ServerSettings.BuiltIn, question =>
        {
            var tile = Regex.Match(question.Address.AbsolutePath, @"^/services/osm-vector/tiles/14/(\d+/\d+)\.pbf$").Groups[1].Value;
            return body(tile) is { } bytes ? new WebAnswer(200, [], bytes) : new WebAnswer(500, [], []);
        });
        return host;
    }

    public static byte[] Packed(string tile) => CityTile.At(int.Parse(tile.Split('/')[0]), int.Parse(tile.Split('/')[1])).Packed;
}
