using System.Diagnostics;
using System.Runtime.CompilerServices;
using Mrvn;
using Mrvn.Boot;

namespace Tests.Boot;

public sealed class BootTests : IDisposable
{
    readonly TempFolder _data = new();
    readonly List<string> _faults = [];

    public void Dispose() => _data.Dispose();

    App NewApp(params IAssetSource[] sources) => new(new()
    {
        Sources = sources,
        DataFolder = _data,
        LoadInBackground = true,
        Log = line =>
        {
            lock (_faults)
                // The small content packages used here have no screen profiles.
                if (line.Level != LogLevel.Info && !line.Text.Contains("SafeAreaProfiles")) _faults.Add(line.Text);
        },
    });

    static void Until(App app, Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string what = "") =>
        Patience.Until(() => app.Do(condition), () => app.Step(), what: what);

    static TextSource Host => new()
    {
        ["PkgConfig.json"] = """{"EPlayMode":2,"Url":""}""",
        ["GUI/Loading/Loading.ui"] = "box Loading\n  box FromProgram",
    };

    /// <summary>A client that has started its package from the publisher's server.</summary>
    App Online(Publisher publisher, string seed = "seed")
    {
        var app = NewApp(Host);
        app.Do(() =>
        {
            ClientStart.Run();
            AssetCryptoConfig.SetRemoteSeed(seed);
            CsBoot.RemoteUrl = publisher.Url;
            CsBoot.EnsureStarted();
        });
        Until(app, () => CsBoot.Ready);
        return app;
    }

    [Fact]
    public void The_client_starts_from_its_own_content_without_a_warning()
    {
        File.WriteAllText(Path.Combine(_data, "CsLog.json"), """{"enableFile":1}""");
        using (var app = NewApp(new FolderSource(ContentFolder.Home), new TextSource { ["Scenes/Town.ui"] = "box Town" }))
        {
            var order = new List<string>();
            app.Do(() =>
            {
                ClientStart.Run();
                CsBoot.ReadyEvent += () => order.Add("event");
                foreach (var name in new[] { "a", "b" }) Wait(name).Forget();
                CsBoot.EnsureStarted();
                CsBoot.EnsureStarted();
                Assert.True(CsRes.PkgUsable);
            });
            Until(app, () => CsBoot.Ready);
            Assert.Equal(["a", "b", "event"], order);
            Assert.Equal(
                "Package=ON(package=DefaultPackage, playMode=OfflinePlayMode, location=content) | bundleConcurrency=8 | Hotfix=OK(aot=0/0, asm=0/0)",
                app.Do(CsBoot.Describe)
            );

            var load = app.Do(() => CsRes.LoadSceneAsync("Town"));
            Until(app, () => load.IsDone);
            Assert.True(app.Do(() => load.IsSuccess && CsRes.ScenePkgHits == 1 && Scenes.Find("Town") is not null));
            Assert.NotNull(app.Do(() => CsRes.Load<Template>("gui/toast/normaltoast")));

            async Task Wait(string name)
            {
                await CsBoot.WaitReadyAsync();
                order.Add(CsBoot.Ready ? name : "too early");
            }
        }
        Assert.Empty(_faults);
        var log = File.ReadAllLines(Directory.GetFiles(Path.Combine(_data, "Logs")).Single());
        Assert.Contains("log session", log[0]);
        Assert.Contains(log, line => line.Contains("[I][Boot] 初始化完成，耗时 0.") && line.Contains("s。Package=ON"));
        Assert.Contains("session end", log[^1]);
    }

    [Fact]
    public void A_package_is_downloaded_and_an_interrupted_download_resumes()
    {
        using var publisher = new Publisher();
        var big = new byte[1 << 20];
        new Random(1).NextBytes(big);
        publisher.With("GUI/Page/Page.ui", "box Page\n  box Inner").With("Scenes/Town.ui", "box Town").With("Data/Big.bytes", big);
        using (var packer = NewApp())
            packer.Do(() => { AssetCryptoConfig.SetRemoteSeed("seed"); publisher.Publish("v1"); });

        using (var app = Online(publisher))
        {
            var downloader = app.Do(() => CsRes.Package!.CreateDownloader());
            Assert.Equal(3, downloader.TotalCount);
            Assert.True(app.Do(() => CsRes.Package!.NeedsDownload("Data/Big")));
            publisher.CutOff(3, _data);
            downloader.Begin();
            Until(app, () => downloader.IsDone);
            Assert.Equal(
                (OperationStatus.Succeed, "", 3, downloader.TotalBytes),
                (downloader.Status, downloader.Error, downloader.DownloadedCount, downloader.DownloadedBytes)
            );
            Assert.Contains(publisher.Requests, r => r.StartsWith("data bytes="));

            Assert.Equal(big, app.Do(() => CsRes.Load<byte[]>("data/BIG")));
            Assert.NotNull(app.Do(() => CsRes.Instantiate("GUI/Page/Page")));
            var town = app.Do(() => CsRes.LoadSceneAsync("Town", EnLoadSceneMode.Additive));
            Until(app, () => town.IsDone);
            Assert.Equal((true, CsResSource.Package), (app.Do(() => town.IsSuccess), town.Source));
            Assert.Equal(3, app.Do(CsRes.CountLoadedBundles));
        }
        Assert.Empty(_faults);

        // The next start has everything except files that a crash has truncated or damaged.
        var kept = Directory.GetFiles(Path.Combine(_data, "Packages", "DefaultPackage", "bundles"));
        Assert.Equal(3, kept.Length);
        using (var file = File.OpenWrite(kept.Single(f => f.Contains("gui-page")))) file.SetLength(10);
        using (var file = File.OpenWrite(kept.Single(f => f.Contains("scenes")))) file.Write(new byte[80]);
        publisher.Requests.Clear();
        using (var app = Online(publisher))
        {
            var page = app.Do(() => CsRes.LoadRequest<Template>("GUI/Page/Page"));
            Until(app, () => page.PollDone());
            Assert.NotNull(page.asset);
            Assert.NotNull(app.Do(() => Assets.Find<Template>("Scenes/Town")));
        }
        Assert.Equal(["DefaultPackage.version", "gui-page", "scenes"], publisher.Requests);
        Assert.StartsWith("[AssetCrypto] ", Assert.Single(_faults));
    }

    [Fact]
    public void A_new_version_replaces_the_old_one_and_its_files()
    {
        using var publisher = new Publisher();
        publisher.With("GUI/Page/Page.ui", "box Page\n  box Old");
        using var app = NewApp(Host);
        using (app.Enter()) publisher.Publish("v1");
        app.Do(() => { CsBoot.RemoteUrl = publisher.Url; CsBoot.EnsureStarted(); });
        Until(app, () => CsBoot.Ready);
        Assert.Equal("Old", app.Do(() => Assets.Get<Template>("GUI/Page/Page").Create().Children[0].Name));

        using (app.Enter()) publisher.With("GUI/Page/Page.ui", "box Page\n  box New").Publish("v2");
        var package = app.Do(() => CsRes.Package!);
        var version = package.RequestVersion();
        Until(app, () => version.IsDone);
        Until(app, () => package.UpdateManifest(version.Result) is var update && SpinWait.SpinUntil(() => update.IsDone, 5000));
        Assert.Equal("New", app.Do(() => Assets.Get<Template>("GUI/Page/Page").Create().Children[0].Name));

        var clear = package.ClearUnusedFiles();
        Until(app, () => clear.IsDone);
        Assert.Equal(2, Directory.GetFiles(Path.Combine(_data, "Packages"), "*", SearchOption.AllDirectories).Length);
    }

    [Fact]
    public void A_replaced_version_is_found_although_a_cache_still_has_its_old_manifest()
    {
        using var publisher = new Publisher();
        Publish("Old");
        publisher.OldManifest = File.ReadAllBytes(Path.Combine(publisher.Files, "DefaultPackage_v1.json"));
        Publish("New");
        using var app = Online(publisher);
        Assert.Equal("New", app.Do(() => Assets.Get<Template>("GUI/Page/Page").Create().Children[0].Name));

        void Publish(string child)
        {
            using var packer = NewApp();
            packer.Do(() =>
            {
                AssetCryptoConfig.SetRemoteSeed("seed");
                publisher.With("GUI/Page/Page.ui", "box Page\n  box " + child).Publish("v1");
            });
        }
    }

    [Fact]
    public void Another_try_starts_the_package_anew_and_meanwhile_the_programs_own_files_serve()
    {
        using var publisher = new Publisher();
        using var app = Online(publisher);
        Assert.Null(app.Do(() => CsRes.Package));

        Publish("v1");
        TryAgain("v1");
        Assert.Equal("FromProgram", Loading());
        Directory.Delete(publisher.Files, recursive: true);
        Publish("v2");
        Assert.Equal(OperationStatus.Failed, Download());
        TryAgain("v2");
        Assert.Equal("FromProgram", Loading());
        Assert.Equal(OperationStatus.Succeed, Download());
        Assert.Equal("From_v2", Loading());

        // Without the right seed, nothing can be opened.
        app.Do(() => AssetCryptoConfig.SetRemoteSeed("another"));
        TryAgain("v2");
        Assert.Null(app.Do(() => Assets.Find<Template>("GUI/Loading/Loading")));
        app.Do(() => { CsBoot.TryAgain(); AssetCryptoConfig.SetRemoteSeed("seed"); });
        Assert.Equal("FromProgram", Loading());
        TryAgain("v2");
        Assert.Equal("From_v2", Loading());

        void Publish(string version) =>
            app.Do(() => publisher.With("GUI/Loading/Loading.ui", "box Loading\n  box From_" + version).Publish(version));
        string Loading() => app.Do(() => Assets.Get<Template>("GUI/Loading/Loading").Create().Children[0].Name);
        void TryAgain(string version)
        {
            app.Do(() => { CsBoot.TryAgain(); CsBoot.EnsureStarted(); });
            Until(app, () => CsBoot.Ready);
            Assert.Equal(version, app.Do(() => CsRes.Package?.Version));
        }
        OperationStatus Download()
        {
            var downloader = app.Do(() => CsRes.Package!.CreateDownloader());
            downloader.Begin();
            Until(app, () => downloader.IsDone);
            return downloader.Status;
        }
    }

    /// <summary>Neither the window nor the next try waits for a server that has stopped sending.</summary>
    [Fact]
    public void Another_try_ends_the_downloads_of_the_one_before()
    {
        using var publisher = new Publisher { Stalls = true };
        using (var packer = NewApp())
            packer.Do(() => { AssetCryptoConfig.SetRemoteSeed("seed"); publisher.With("GUI/Page/Page.ui", "box Page").Publish("v1"); });
        using var app = Online(publisher);
        var load = app.Do(() => Assets.Load<Template>("GUI/Page/Page"));
        Until(app, () => publisher.IsAwaited);
        var start = Stopwatch.GetTimestamp();
        app.Do(() => { CsRes.ReclaimUnusedAssets("test"); CsBoot.TryAgain(); });
        Until(app, () => load.IsDone);
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 0, 30);
    }

    [Fact]
    public void Bundles_packed_with_the_program_need_no_server()
    {
        using var publisher = new Publisher();
        using var app = NewApp(new TextSource { ["PkgConfig.json"] = """{"EPlayMode":1,"Url":""}""" });
        app.Do(() =>
        {
            publisher.With("GUI/Page/Page.ui", "box Page").Publish("v7");
            CsBoot.PackedFolder = publisher.Files;
            CsBoot.EnsureStarted();
            Assert.Equal("v7", CsRes.Package!.Version);
            Assert.NotNull(CsRes.Load<Template>("GUI/Page/Page"));
        });
        Assert.Empty(publisher.Requests);
        Assert.Empty(_faults);
    }

    [Theory, InlineData(0, "EditorSimulateMode 只能在编辑器下使用"), InlineData(3, "同步初始化不支持运行模式：3（联网模式请走异步路径）")]
    public void Unsupported_play_modes_are_refused(int mode, string error)
    {
        using var app = NewApp(new TextSource { ["PkgConfig.json"] = $$"""{"EPlayMode":{{mode}},"Url":""}""" });
        app.Do(CsBoot.EnsureStarted);
        Assert.Contains("[E][Boot] Package 同步初始化失败，启动期资源可能加载不到：" + error, _faults);
        Until(app, () => CsBoot.Ready);
    }

    [Fact]
    public void A_client_with_another_seed_can_read_nothing()
    {
        using var publisher = new Publisher();
        using (var packer = NewApp())
            packer.Do(() => { AssetCryptoConfig.SetRemoteSeed("seed"); publisher.With("GUI/Page/Page.ui", "box Page").Publish("v1"); });
        using var app = Online(publisher, "another");
        Assert.Null(app.Do(() => CsRes.Load<Template>("GUI/Page/Page")));
        Assert.Contains(_faults, f => f == "[AssetCrypto] 同步解密加载失败: 资源容器头校验失败（可能被篡改或算法/密钥不匹配）");
    }

    [
        Theory,
        InlineData("../../evil.bundle"),
        InlineData("/etc/evil"),
        InlineData("a/b"),
        InlineData(".hidden"),
        InlineData("a\n"),
        InlineData("C:evil")
    ]
    public void A_manifest_cannot_name_files_outside_its_folder(string name)
    {
        var manifest = new PackageManifest("v1", [new("a", name, 1, "", 0, false, [])]);
        Assert.Contains("no plain file name", Assert.Throws<FormatException>(() => PackageManifest.Read(manifest.Write())).Message);
    }

    [Fact]
    public async Task The_host_serves_nothing_from_outside_its_folder()
    {
        using var publisher = new Publisher();
        Directory.CreateDirectory(publisher.Files);
        File.WriteAllText(Path.Combine(publisher.Files, "in"), "in");
        File.WriteAllText(Path.Combine(_data, "out"), "out");
        using var http = new HttpClient();
        Assert.Equal("in", await http.GetStringAsync(publisher.Url + "/PC/3/in"));
        var folder = Path.GetFileName((string)_data);
        foreach (
            var path in new[]
            {
                $"..%2f{folder}%2fout",
                $"%2e%2e%2f{folder}%2fout",
                Uri.EscapeDataString(Path.Combine(_data, "out")),
                "PC/3",
            }
        )
            Assert.Equal(System.Net.HttpStatusCode.NotFound, (await http.GetAsync($"{publisher.Url}/{path}")).StatusCode);
    }

    [Fact]
    public void Without_an_address_the_client_still_becomes_ready()
    {
        using var app = NewApp();
        var early = app.Do(() =>
        {
            CsBoot.EnsureStarted();
            return CsRes.LoadAsync<Template>("GUI/A");
        });
        Until(app, () => CsBoot.Ready);
        Assert.StartsWith("Package=OFF(初始化失败) | ", app.Do(CsBoot.Describe));
        Assert.Contains("HostPlayMode 需要 RemoteUrl，或者把 PkgConfig.Url 配上", app.Do(() => CsBoot.Error));
        Until(app, () => early.IsCompleted);
        Assert.Null(early.Now());
        Assert.Contains("未初始化", _faults[^1]);
    }
}
