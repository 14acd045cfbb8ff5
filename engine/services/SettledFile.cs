using System.Collections;

namespace Streethaul.Engine;

/// <summary>
/// A file of choices that is written a second after a change, and when the game ends: a slider that is dragged
/// changes them in every frame. Whenever the game is stopped, the file holds the old choices or the new ones.
/// </summary>
/// <param name="findPath">Null while there is no place for it.</param>
public sealed class SettledFile(Host host, Func<string?> findPath, Func<byte[]> getBytes)
{
    /// <summary>Seconds from a change to the file.</summary>
    const float Rest = 1;

    bool isChanged;

    public void Change()
    {
        if (!isChanged)
            host.StartRoutine(WriteSoon());
        isChanged = true;
    }

    IEnumerator WriteSoon()
    {
        yield return new WaitRealSeconds(Rest);
        Write();
    }

    /// <summary>Does nothing without a change.</summary>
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
            WholeFiles.Write((path, getBytes()));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be written: {e.Message}");
        }
    }
}
