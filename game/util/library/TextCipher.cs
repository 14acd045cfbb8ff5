using System.Security.Cryptography;
using System.Text;

namespace Streethaul.Util;

/// <summary>Hides short texts from a casual look. The password travels with the game, so nothing secret is safe here.</summary>
public abstract class TextCipher : TypeNames
{
    const int KeySize = 32, Rounds = 1000;

    // Whoever changes these can't read what was encrypted before.
    public static string PasswordHash { get; set; } = "HAUL4WAY#";
    public static string SaltKey { get; set; } = "7TRA1LERS";

    /// <summary>The initialisation vector: 16 characters, one for each byte of a block.</summary>
    public static string VIKey { get; set; } = "K1NGP1N#5TH+WH33";

    /// <summary>Base64 text. The last block is filled up with zeros.</summary>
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
