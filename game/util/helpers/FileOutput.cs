using System.Text;

namespace Streethaul.Util;

// Files with bytes, texts and pictures, to inspect them outside the game.
public static partial class Helpers
{
    public static void SaveBytesToFile(string folder, string fileName, byte[] bytes, bool log) =>
        Save(Path.Combine(folder, fileName + ".bytes"), bytes, log);

    public static void SaveTextToFile(string folder, string fileName, string extension, string text, bool log) =>
        SaveTextToFile(Path.Combine(folder, fileName + (extension.StartsWith('.') ? extension : "." + extension)), text, log);

    public static void SaveTextToFile(string path, string text, bool log) => Save(path, Encoding.UTF8.GetBytes(text), log);

    /// <summary>Saves a texture as PNG below the player's folder, once a camera has drawn into it again.</summary>
    public static void SaveRenderTexture(Texture target, string fileName, string subPath)
    {
        if (Host.Current is { } host)
            target.Drawn += pixels => PlayerPicture.Save(host, Path.Join(subPath, fileName), pixels, target.Width, target.Height);
    }

    static void Save(string path, byte[] bytes, bool log)
    {
        File.WriteAllBytes(path, bytes);
        if (log)
            Log.Info("Saved data to: " + path);
    }
}
