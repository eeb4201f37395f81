/*
 * Turns texts into hexadecimal cipher text and back, with AES in CBC mode. The constructor checks
 * and keeps the key and vector, and both directions use them unchanged, so a text can be read only
 * by a processor given the same pair.
 */
using System.Security.Cryptography;
using System.Text;

namespace vorel.Utils.Security;

public interface ICryptoProcessor
{
    string Decrypt(string text);
    string Encrypt(string text);
}

public sealed class UnableToDecryptException(string encryptedValue) : Exception("The text can't be deciphered: it is damaged, or belongs to another key")
{
    public string EncryptedValue { get; } = encryptedValue;
}

/// <summary>AES over texts. Key and vector come from the caller; the program holds none.</summary>
public sealed class SymmetricCryptoProcessor : ICryptoProcessor
{
    public const int KEY_LENGTH = 32;
    public const int VECTOR_LENGTH = 16;

    private readonly byte[] mKey, mVector;

    public SymmetricCryptoProcessor(string key, string vector)
    {
        if (string.IsNullOrEmpty(key)) throw new ArgumentNullException(nameof(key));
        // Length counts characters but AES needs 32 bytes, so the key has to be of characters that
        // take one byte in UTF-8. The same goes for the vector and its 16.
        if (key.Length != KEY_LENGTH) throw new ArgumentException($"A chave deve ter {KEY_LENGTH} caracteres!", nameof(key));
        ArgumentNullException.ThrowIfNull(vector);
        if (vector.Length != VECTOR_LENGTH) throw new ArgumentException($"O vector deve ter {VECTOR_LENGTH} caracteres!", nameof(key));
        (mKey, mVector) = (Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(vector));
    }

    public string Encrypt(string text)
    {
        using var aes = Aes.Create();
        aes.Key = mKey;
        // Padding fills up to whole blocks of 16 bytes: 5 bytes become 32 hex digits, and 16 bytes
        // become 64, as a full block is added.
        return ToHexString(aes.EncryptCbc(Encoding.UTF8.GetBytes(text), mVector));
    }

    public string Decrypt(string text)
    {
        // Text that isn't hexadecimal and blocks that don't decipher both end in
        // UnableToDecryptException, the one failure that the persistence classes catch and answer
        // with a default.
        try
        {
            using var aes = Aes.Create();
            aes.Key = mKey;
            return Encoding.UTF8.GetString(aes.DecryptCbc(FromHexString(text), mVector));
        }
        catch (Exception e) when (e is FormatException or CryptographicException) { throw new UnableToDecryptException(text); }
    }

    public static string ToHexString(byte[] bytes) => Convert.ToHexStringLower(bytes);
    public static byte[] FromHexString(string text) => Convert.FromHexString(text);
}
