namespace Streethaul.Engine;

/// <summary>Writes pictures; a service of the host where there is a window.</summary>
public interface IPictureFiles
{
    /// <summary>Three or four bytes a pixel, rows from the top. Replaces the file.</summary>
    void SavePng(string file, byte[] pixels, int width, int height);
}
