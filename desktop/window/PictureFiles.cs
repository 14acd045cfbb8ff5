using StbImageWriteSharp;

namespace Streethaul.Desktop;

public sealed class PictureFiles : IPictureFiles
{
    public void SavePng(string file, byte[] pixels, int width, int height)
    {
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder)
            Directory.CreateDirectory(folder);
        using var stream = new MemoryStream();
        var colors = pixels.Length == width * height * 4 ? ColorComponents.RedGreenBlueAlpha : ColorComponents.RedGreenBlue;
        new ImageWriter().WritePng(pixels, width, height, colors, stream);
        AtomicFiles.Write((file, stream.ToArray()));
    }
}
