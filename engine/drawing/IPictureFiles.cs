namespace Streethaul.Engine;

/// <summary>Writes picture files. It is a service of the host if there is a window.</summary>
public interface IPictureFiles
{
    /// <summary>Writes a PNG file, also over an old one. The pixels have three or four bytes each, with the top row first.</summary>
    void SavePng(string file, byte[] pixels, int width, int height);
}
