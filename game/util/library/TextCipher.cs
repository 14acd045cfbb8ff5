using System.Security.Cryptography;
using System.Text;

namespace Streethaul.Util;

/// <summary>
/// Hides short texts from a casual look. The password travels with the game, so nothing secret is safe here. Every text gets
/// salt and nonce of its own, and one that was changed is refused.
/// </summary>
public abstract class TextCipher : TypeNames
{
    const int SaltSize = 16, NonceSize = 12, TagSize = 16, KeySize = 32, Rounds = 100_000;
    const string PasswordHash = "Str33thaul";

    /// <summary>Base64 of salt, nonce, tag and cipher.</summary>
    public static string EncryptString(string plainText)
    {
        var plain = Encoding.UTF8.GetBytes(plainText);
        var packed = new byte[SaltSize + NonceSize + TagSize + plain.Length];
        var (salt, nonce, tag, cipher) = Parts(packed);
        RandomNumberGenerator.Fill(salt.Span);
        RandomNumberGenerator.Fill(nonce.Span);
        using var aes = new AesGcm(KeyFor(salt.Span), TagSize);
        aes.Encrypt(nonce.Span, plain, cipher.Span, tag.Span);
        return Convert.ToBase64String(packed);
    }

    public static string DecryptString(string encryptedText)
    {
        var packed = Convert.FromBase64String(encryptedText);
        if (packed.Length < SaltSize + NonceSize + TagSize)
            throw new CryptographicException("The text is too short to be an encrypted one.");
        var (salt, nonce, tag, cipher) = Parts(packed);
        var plain = new byte[cipher.Length];
        using var aes = new AesGcm(KeyFor(salt.Span), TagSize);
        aes.Decrypt(nonce.Span, cipher.Span, tag.Span, plain);
        return Encoding.UTF8.GetString(plain);
    }

    static (Memory<byte> Salt, Memory<byte> Nonce, Memory<byte> Tag, Memory<byte> Cipher) Parts(byte[] packed)
    {
        var all = packed.AsMemory();
        return (
            all[..SaltSize],
            all.Slice(SaltSize, NonceSize),
            all.Slice(SaltSize + NonceSize, TagSize),
            all[(SaltSize + NonceSize + TagSize)..]);
    }

    static byte[] KeyFor(ReadOnlySpan<byte> salt) =>
        Rfc2898DeriveBytes.Pbkdf2(PasswordHash, salt, Rounds, HashAlgorithmName.SHA256, KeySize);
}
