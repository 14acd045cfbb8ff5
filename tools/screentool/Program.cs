using System.Globalization;
using System.Numerics;
using Streethaul.Content;
using Streethaul.ScreenTool;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is not [var folder, var window] || window.Split('x') is not [var w, var h] || !ushort.TryParse(w, out var width)
    || !ushort.TryParse(h, out var height))
{
    Console.Error.WriteLine("Plays the game, and writes a picture of every screen. Usage: ./tools/screens docs/screens 960x540");
    return 2;
}

Directory.CreateDirectory(folder);
var size = new Vector2(width, height);
using var pictures = new PictureWriter(size);
using var player = new ScriptedPlayer(size);
// Without a fixed hour, the light would depend on the time of day, and new pictures couldn't be compared with old ones.
FixedHour.Of(player.Host).Value = 11;
new Tour(player, name => pictures.Take(player.Host, Path.Combine(folder, name + ".jpg"))).Play();
return 0;
