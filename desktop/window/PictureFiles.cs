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
        // An empty file has nothing to lose, and may be a device such as /dev/null, which mustn't be replaced by a picture.
        if (new FileInfo(file) is { Exists: true, LinkTarget: null, Length: 0 })
            File.WriteAllBytes(file, stream.ToArray());
        else
            AtomicFiles.Write((file, stream.ToArray()));
    }
}
