using System.Collections;

namespace Streethaul.Engine;

/// <summary>
/// A file that is written one second after a change, and when the game ends. Writing at once would be too often: a slider that is dragged
/// changes its setting in every frame. The file is never half written, wherever the game is stopped.
/// </summary>
/// <param name="findPath">Returns the file's path, or null if it can't be saved.</param>
public sealed class DelayedFile(Host host, Func<string?> findPath, Func<byte[]> getBytes)
{
    /// <summary>Seconds between a change and the writing of the file.</summary>
    const float Delay = 1;

    bool isChanged;

    public void Change()
    {
        if (!isChanged)
            host.StartRoutine(WriteSoon());
        isChanged = true;
    }

    IEnumerator WriteSoon()
    {
        yield return new WaitRealSeconds(Delay);
        Write();
    }

    /// <summary>Writes the file if something has changed.</summary>
    public void Write()
    {
        if (!isChanged)
            return;
        isChanged = false;
        if (findPath() is not { } path)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
            AtomicFiles.Write((path, getBytes()));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be written: {e.Message}");
        }
    }
}
