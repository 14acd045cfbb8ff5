using System.Text;

namespace Streethaul.Engine;

/// <summary>Calculates the hash by which clips, states, parameters and triggers are found. It is the CRC-32 checksum of the name.</summary>
public static class NameHash
{
    static readonly uint[] table = MakeTable();

    public static int Of(string name)
    {
        var hash = uint.MaxValue;
        var bytes = name.Length <= 100 ? stackalloc byte[300] : new byte[3 * name.Length];
        foreach (var b in bytes[..Encoding.UTF8.GetBytes(name, bytes)])
            hash = table[(byte)(hash ^ b)] ^ hash >> 8;
        return (int)~hash;
    }

    static uint[] MakeTable()
    {
        var made = new uint[256];
        for (var i = 0u; i < made.Length; i++)
        {
            var value = i;
            for (var bit = 0; bit < 8; bit++)
                value = value >> 1 ^ (value & 1) * 0xEDB88320;
            made[i] = value;
        }
        return made;
    }
}
