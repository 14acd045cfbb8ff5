using System.Globalization;
using System.Numerics;
using Streethaul.Content;
using Streethaul.ScreenTool;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is not [var folder, var window] || window.Split('x') is not [var w, var h] || !ushort.TryParse(w, out var width)
    || !ushort.TryParse(h, out var height))
{
    Console.Error.WriteLine("Plays to every screen and writes its picture: ./tools/screens docs/screens 960x540");
    return 2;
}

Directory.CreateDirectory(folder);
var size = new Vector2(width, height);
using var photographer = new Photographer(size);
using var visitor = new Visitor(size);
FixedHour.Of(visitor.Host).Value = 11; // pictures of one evening and one morning couldn't be compared
new Tour(visitor, name => photographer.Take(visitor.Host, Path.Combine(folder, name + ".jpg"))).Play();
return 0;
