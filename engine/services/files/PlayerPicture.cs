namespace Streethaul.Engine;

/// <summary>Saves pictures in the player's folder.</summary>
public static class PlayerPicture
{
    /// <summary>Replaces the last picture of this name.</summary>
    /// <returns>A sentence for the player: where the picture is, or why there is none.</returns>
    public static string Save(Host host, string name, byte[] pixels, int width, int height)
    {
        if (host.Service<PersistentFolder>() is not { } folder || host.Service<IPictureFiles>() is not { } files)
            return "The picture isn't kept, because this game has no folder for it.";
        var file = Path.Join(folder.Path, name);
        try
        {
            files.SavePng(file, pixels, width, height);
            Log.Info($"Captured to: {file}");
            return $"Your picture: {file}";
        }
        catch (Exception e)
        {
            Log.Warning($"{file} can't be written: {e.Message}");
            return folder.ExplainFailure("Your picture", e);
        }
    }
}
