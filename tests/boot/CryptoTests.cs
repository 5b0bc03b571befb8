using Mrvn;

namespace Tests.Boot;

public class CryptoTests : ClientTest
{
    static readonly byte[] s_plain = [.. Enumerable.Range(0, 1000).Select(i => (byte)(i * 7))];

    public CryptoTests() => AssetCryptoConfig.SetRemoteSeed("seed");

    static string Try(byte[] container) =>
        AssetCryptoTransform.TryDecrypt(container, out var plain, out var error) ? $"ok {plain.Length}" : error;

    [Fact]
    public void A_container_only_opens_unchanged_and_with_its_own_seed()
    {
        var container = AssetCryptoTransform.Encrypt(s_plain, 5);
        Assert.True(AssetCryptoTransform.TryDecrypt(container, out var plain, out _));
        Assert.Equal(s_plain, plain);
        Assert.Equal("ok 0", Try(AssetCryptoTransform.Encrypt([], 5)));

        foreach (
            var (at, error) in new[]
            {
                (0, "资源容器头校验失败"),
                (16, "资源容器头校验失败"),
                (20, "资源容器头校验失败"),
                (34, "资源容器头校验失败"),
                (64, "资源正文校验失败"),
                (1063, "资源正文校验失败"),
            }
        )
        {
            var changed = (byte[])container.Clone();
            changed[at] ^= 1;
            Assert.StartsWith(error, Try(changed));
        }
        Assert.Equal("资源容器头校验失败", Try([.. container, 0]));
        Assert.Equal("资源容器头校验失败", Try(container[..63]));

        AssetCryptoConfig.SetRemoteSeed("another");
        Assert.Equal("资源容器头校验失败", Try(container));
        AssetCryptoConfig.SetRemoteSeed("seed");
        AssetCryptoConfig.Settings = AssetCryptoSettings.None;
        Assert.Equal("资源容器头校验失败", Try(container));
    }

    /// <summary>Published files must open in later versions of the client too.</summary>
    [Fact]
    public void The_format_on_disk_never_changes()
    {
        AssetCryptoConfig.Settings = new("", [1, 2, 3, 4], "");
        Assert.Equal(
            "89504E470D0A1A0A4D52564E4331000101000000060000000403020126CC90E5564D816A000000000000000000000000" +
            "00000000000000000000000000000000A79E35BA2849",
            Convert.ToHexString(AssetCryptoTransform.Encrypt([.. "bundle"u8], 0x01020304)));
    }

    [Fact]
    public void The_stream_can_be_read_in_any_order()
    {
        using var stream = new AssetCryptoStream(new MemoryStream([.. AssetCryptoTransform.Encrypt(s_plain, 9), 1, 2, 3]));
        var all = new byte[2000];
        Assert.Equal(1000, stream.Read(all, 0, 2000));
        Assert.Equal(s_plain, all[..1000]);
        foreach (var at in new[] { 999, 0, 513, 37 })
        {
            stream.Position = at;
            Assert.Equal(s_plain[at], stream.ReadByte());
        }
        Assert.Equal("Seek 到负位置", Assert.Throws<IOException>(() => stream.Seek(-1, SeekOrigin.Begin)).Message);
        Assert.Equal((1000, -1), (stream.Seek(0, SeekOrigin.End), stream.ReadByte()));
        Assert.Throws<NotSupportedException>(() => stream.SetLength(1));
        stream.Dispose();
        Assert.Throws<ObjectDisposedException>(() => stream.ReadByte());
        Assert.Equal("加密资源文件过短，无法读取容器头", Assert.Throws<InvalidDataException>(() => new AssetCryptoStream(new MemoryStream(9))).Message);
    }

    [Fact]
    public void The_decryption_service_returns_nothing_and_logs_every_error()
    {
        var errors = new List<string>();
        App.Logged += line => errors.Add(line.Text);
        var service = new MrvnDecryptionServices();
        BundleFile Write(byte[] bytes)
        {
            var path = Path.Combine(App.DataFolder, "bundle");
            File.WriteAllBytes(path, bytes);
            return new("bundle", path, 0);
        }
        var bundle = AssetBundle.Pack([("a.txt", s_plain)]);
        var file = Write(AssetCryptoTransform.Encrypt(bundle, 1));
        foreach (var open in new[] { service.LoadAssetBundle(file), service.LoadAssetBundleFallback(file) })
        {
            Assert.Equal(s_plain, open.Bundle!.Read("a.txt"));
            open.Stream?.Dispose();
        }
        Assert.Equal(bundle, service.ReadFileData(file));
        Assert.Empty(errors);

        Write(bundle);
        Assert.Equal(
            (new(), new(), null),
            (service.LoadAssetBundle(file), service.LoadAssetBundleFallback(file), service.ReadFileText(file))
        );
        Assert.Null(service.LoadAssetBundle(file with { Path = "none" }).Bundle);
        Assert.Equal(
        [
            "[AssetCrypto] 同步解密加载失败: 资源容器头校验失败（可能被篡改或算法/密钥不匹配）", "[AssetCrypto] 后备解密加载失败: 资源容器头校验失败",
            "[AssetCrypto] 读取解密文件失败: 资源容器头校验失败",
        ], errors[..3]);
        Assert.StartsWith("[AssetCrypto] 同步解密加载失败: Could not find file", errors[3]);
    }
}
