using System.Security.Cryptography;
using System.Text;

namespace Streethaul.Util;

// Encryption that hides short texts from a casual look. The password is part of the game, so this doesn't protect secrets.
public static partial class ZVUtils
{
    const int KeySize = 32, Rounds = 1000;

    // Texts that were encrypted before can't be read any more after one of these values has changed.
    public static string PasswordHash { get; set; } = "HAUL4WAY#";
    public static string SaltKey { get; set; } = "7TRA1LERS";

    /// <summary>The initialisation vector: 16 characters, one for each byte of a block.</summary>
    public static string VIKey { get; set; } = "K1NGP1N#5TH+WH33";

    /// <summary>Returns base64. The last block is padded with zeros.</summary>
    public static string EncryptString(string plainText)
    {
        using var aes = CreateAes();
        return Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(plainText), Vector, PaddingMode.Zeros));
    }

    public static string DecryptString(string encryptedText)
    {
        using var aes = CreateAes();
        return Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(encryptedText), Vector, PaddingMode.None)).TrimEnd('\0');
    }

    static byte[] Vector => Encoding.ASCII.GetBytes(VIKey);

    static Aes CreateAes()
    {
        var aes = Aes.Create();
        aes.Key = Rfc2898DeriveBytes.Pbkdf2(PasswordHash, Encoding.ASCII.GetBytes(SaltKey), Rounds, HashAlgorithmName.SHA1, KeySize);
        return aes;
    }
}
