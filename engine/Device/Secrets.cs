using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>
/// Passwords and tokens that the client keeps on this device. They are encrypted with a key that only this user of the
/// machine can read, and each is bound to its name.
/// </summary>
public static class Secrets
{
    static Vault Here => App.Single<Vault>();

    /// <summary>Null if there is none, or if it can no longer be read.</summary>
    public static string? Get(string name) => Here.Get(name);

    public static void Set(string name, string value) => Here.Set(name, value);
    public static void Remove(string name) => Here.Remove(name);

    /// <summary>Like <see cref="Settings.Reload"/>.</summary>
    public static void Reload()
    {
        Here.LeaveAlone();
        App.SetSingle(new Vault());
    }

    sealed class Vault : IDisposable
    {
        const int NonceSize = 12, TagSize = 16;

        readonly ValueFile _values, _keys;
        readonly byte[] _key;

        public Vault()
        {
            var folder = Path.Combine(App.Current.DataFolder, "secrets");
            _values = new(Path.Combine(folder, "values.jsonl"), ownerOnly: true);
            _keys = new(Path.Combine(folder, "key.jsonl"), ownerOnly: true);
            _key = ReadKey(_keys);
            // If the old key can't be read, the values must not be overwritten, because only that key can decrypt them.
            _values.IsLeftAlone |= _keys.IsLeftAlone;
        }

        public void LeaveAlone() => _keys.IsLeftAlone = _values.IsLeftAlone = true;

        static byte[] ReadKey(ValueFile file)
        {
            if (file.Find("key") is string known && Unwrap(known) is { } old) return old;
            var key = RandomNumberGenerator.GetBytes(32);
            file.Set(
                "key",
                Convert.ToBase64String(
                    OperatingSystem.IsWindows() ? ProtectedData.Protect(key, null, DataProtectionScope.CurrentUser) : key
                )
            );
            file.Save();
            return key;
        }

        static byte[]? Unwrap(string text)
        {
            try
            {
                var bytes = Convert.FromBase64String(text);
                var key = OperatingSystem.IsWindows() ? ProtectedData.Unprotect(bytes, null, DataProtectionScope.CurrentUser) : bytes;
                return key.Length == 32 ? key : null;
            }
            catch (Exception e) when (e is FormatException or CryptographicException) { return null; }
        }

        public string? Get(string name)
        {
            if (_values.Find(name) is not string text) return null;
            try
            {
                var sealedBytes = Convert.FromBase64String(text).AsSpan();
                var plain = new byte[sealedBytes.Length - NonceSize - TagSize];
                using var aes = new AesGcm(_key, TagSize);
                aes.Decrypt(
                    sealedBytes[..NonceSize],
                    sealedBytes[(NonceSize + TagSize)..],
                    sealedBytes.Slice(NonceSize, TagSize),
                    plain,
                    Encoding.UTF8.GetBytes(name)
                );
                return Encoding.UTF8.GetString(plain);
            }
            catch (Exception e) when (e is FormatException or CryptographicException or ArgumentException or OverflowException)
            {
                Log.Warning($"the secret {name} can no longer be read");
                return null;
            }
        }

        public void Set(string name, string value)
        {
            if (Get(name) == value) return;
            var plain = Encoding.UTF8.GetBytes(value);
            var sealedBytes = new byte[NonceSize + TagSize + plain.Length];
            var nonce = sealedBytes.AsSpan(0, NonceSize);
            RandomNumberGenerator.Fill(nonce);
            using var aes = new AesGcm(_key, TagSize);
            aes.Encrypt(
                nonce,
                plain,
                sealedBytes.AsSpan(NonceSize + TagSize),
                sealedBytes.AsSpan(NonceSize, TagSize),
                Encoding.UTF8.GetBytes(name)
            );
            _values.Set(name, Convert.ToBase64String(sealedBytes));
            Save();
        }

        public void Remove(string name)
        {
            _values.Set(name, null);
            Save();
        }

        public void Dispose()
        {
            _keys.Dispose();
            _values.Dispose();
        }

        // A guest can only return to their heroes with what is stored here, so it must survive a power cut. Rewriting the file also removes
        // the old text.
        void Save()
        {
            _keys.Save();
            _values.Save(anew: true);
        }
    }
}
