/*
 * Checks how assets, sprites, atlases and scenes are loaded, shared and released through CsRes,
 * along with the memory and debug logs. The constructor starts a client whose content lies in
 * memory, enters it and empties the collected log, so tests can call CsRes directly and look at
 * the last lines. Asynchronous work advances only when a test calls Step, which lets the tests
 * look at states in the middle of a load. Counters such as HandleCount and PkgHits show whether
 * something was shared or loaded again.
 */
using Mrvn;
using Mrvn.Boot;

namespace Tests.Boot;

public sealed class ResourceTests : IDisposable
{
    readonly List<string> _lines = [];
    readonly App _app;
    /// <summary>
    /// Keeps the test inside the client between constructor and Dispose. It has to be released
    /// before the app itself is disposed.
    /// </summary>
    readonly IDisposable _stay;

    public ResourceTests()
    {
        _app = new(new()
        {
            Sources = [new TextSource
            {
                ["PkgConfig.json"] = """{"EPlayMode":1,"Url":""}""",
                ["GUI/A.ui"] = "box A", ["GUI/A.txt"] = "text", ["GUI/AB.txt"] = "other", ["GUI/Bad.ui"] = "nonsense here",
                ["UISpriteAtlas/Common.atlas"] = "GUI/Common/btn_ok\nGUI/Common/ico_x", ["UISpriteAtlas/Items.atlas"] = "GUI/Items/ico_x",
                ["Assets/Bundle/HotUpdate/AotDlls/B.dll.bytes"] = "b", ["Assets/Bundle/HotUpdate/AotDlls/A.dll.bytes"] = "a",
                ["Scenes/Town.ui"] = "box Town", ["Scenes/Empty.ui"] = "box Empty",
            }],
            Log = line => { lock (_lines) _lines.Add(line.Text); },
        });
        // A picture without a file is an error here, so there is no placeholder.
        _app.Do(() => { Assets.Register(".svg", file => new Sprite(file.Location)); CsBoot.EnableHotfix = false; CsBoot.EnsureStarted(); });
        _stay = _app.Enter();
        // Drops the lines of the start, as some tests compare the whole list.
        _lines.Clear();
    }

    public void Dispose()
    {
        _stay.Dispose();
        _app.Dispose();
    }

    [Fact]
    public void An_asset_is_loaded_once_per_type_and_released_by_location()
    {
        var text = CsRes.Load<string>(@"gui\a");
        Assert.Same(text, CsRes.Load<string>("GUI/A"));
        Assert.NotNull(CsRes.Load<Template>("GUI/A"));
        Assert.NotNull(CsRes.Load<string>("GUI/AB"));
        // Four loads give three handles: "GUI/A" as text and as template, and "GUI/AB". The
        // differently written first address shares the handle of the second.
        Assert.Equal((3, 4, CsResSource.Package), (CsRes.HandleCount, CsRes.PkgHits, CsRes.LastSource));
        // Releases both types under the address at once, but not "GUI/AB", which merely begins the
        // same way.
        CsRes.Unload("GUI/A");
        Assert.Equal(1, CsRes.HandleCount);
        Assert.Equal((1, 0), (CsRes.UnloadByPrefix("gui/"), CsRes.UnloadByPrefix("gui/")));
    }

    [Fact]
    public void Overlapping_loads_share_one_handle()
    {
        var loads = _app.Do(() => new[] { CsRes.LoadAsync<string>("GUI/A"), CsRes.LoadAsync<string>("gui/a") });
        // A direct load in the middle of two pending ones has to finish without a step and still
        // end up on the same handle.
        Assert.Equal("text", CsRes.Load<string>("GUI/A"));
        for (var i = 0; i < 3; i++) _app.Step();
        Assert.All(loads, load => Assert.Equal("text", load.Now()));
        Assert.Equal(1, CsRes.HandleCount);
        // One call is enough for all three loads, as the report of zero handles below shows.
        CsRes.Unload("GUI/A");
        CsRes.ReclaimUnusedAssets("test");
        Assert.Contains(_lines, l => l.Contains("资源回收（test）：回收前 AB 0 个，资源句柄 0 个，场景句柄 0 组，已发起包级卸载"));
    }

    /// <summary>A package that is started anew while something loads from it must not let the next load of the same asset fail.</summary>
    [Fact]
    public void A_load_from_a_replaced_package_is_not_shared_with_the_new_one()
    {
        var late = _app.Do(() => CsRes.LoadAsync<string>("GUI/A"));
        CsRes.UnbindPackage();
        Package.Shutdown();
        var package = Package.Get("Next");
        var update = package.UpdateManifest("content");
        // The manifest is awaited without steps of the app, for at most 10 seconds.
        Assert.True(SpinWait.SpinUntil(() => update.IsDone, 10_000));
        CsRes.BindPackage(package);
        var next = _app.Do(() => CsRes.LoadAsync<string>("GUI/A"));
        for (var i = 0; i < 3; i++) _app.Step();
        // The load from the old package ends with null instead of hanging, and the new one does
        // not join it although the address is the same.
        Assert.Equal((null, "text"), (late.Now(), next.Now()));
    }

    /// <summary>
    /// The texts are compared as the beginning of the log line, so whatever follows them is left
    /// open. The last row unbinds the package itself before it loads.
    /// </summary>
    public static readonly TheoryData<Func<object?>, string> Misses = new()
    {
        { () => CsRes.Load<string>(""), "<空>（期望 String）—— location 为空" },
        { () => CsRes.Load<string>("GUI/None"), "GUI/None（期望 String）—— 资源包清单里没有这个地址（检查收集规则，或重新构建资源包）" },
        { () => CsRes.Load<Sprite>("GUI/None"), "GUI/None（期望 Sprite）—— 清单里没有这个散图地址" },
        { () => CsRes.Load<Sprite>("Other/None"), "Other/None（期望 Sprite）—— 资源包清单里没有这个地址" },
        { () => CsRes.Load<Template>("GUI/Bad"), "GUI/Bad（期望 Template）—— 句柄状态 Failed，错误 " },
        { () => { CsRes.UnbindPackage(); return CsRes.Load<string>("GUI/A"); }, "GUI/A（期望 String）—— Package 资源包未初始化" },
    };

    [Theory, MemberData(nameof(Misses))]
    public void A_failed_load_returns_null_and_logs_the_reason(Func<object?> load, string reason)
    {
        Assert.Null(load());
        Assert.StartsWith("[E][Res] [CsRes] 资源加载失败：" + reason, _lines[^1]);
        Assert.Equal((1, CsResSource.None), (CsRes.Misses, CsRes.LastSource));
    }

    [Fact]
    public void Pictures_come_from_the_atlas_of_their_folder_and_keep_it_loaded()
    {
        CsRes.AtlasAutoRelease = true;
        Assert.Equal("GUI/Common/btn_ok", CsRes.Load<Sprite>("GUI/Common/btn_ok.png")!.Location);
        Assert.NotNull(CsRes.Load<Sprite>("gui/common/BTN_OK"));
        Assert.Null(CsRes.Load<Sprite>("GUI/Common/none.png"));
        // The two pictures found count as hits. The missing one counts as a routing miss and is
        // listed by its address.
        Assert.Equal((2, 1, "GUI/Common/none.png"), (CsRes.AtlasHits, CsRes.AtlasRoutingMisses, CsRes.GetAtlasRoutingMisses().Single()));
        // Two pictures were handed out, so two unloads are needed: the first leaves one lease, the
        // second lets the atlas go. The failed load took no lease.
        CsRes.Unload("GUI/Common/btn_ok.png");
        Assert.Contains("atlas=common sprites=2 leases=1", CsRes.GetAtlasRuntimeState());
        CsRes.Unload("GUI/Common/btn_ok");
        Assert.Contains("loadedAtlases=0", CsRes.GetAtlasRuntimeState());
    }

    [Fact]
    public void A_sprite_is_found_by_name_in_any_atlas()
    {
        Assert.Equal("GUI/Common/ico_x", CsRes.LoadSprite("ico_x")!.Location);
        Assert.Null(CsRes.LoadSprite("none"));
        // "ico_x" is in both atlases. With Common unloaded, the same name has to lead to the one
        // in Items.
        CsRes.UnloadAtlas("UISpriteAtlas/Common.spriteatlasv2");
        Assert.Equal("GUI/Items/ico_x", CsRes.LoadSprite("ico_x")!.Location);
        Assert.Null(CsRes.LoadAtlas("UISpriteAtlas/"));
        SpriteAtlas? asked = null;
        SpriteAtlas.Request("Items", atlas => asked = atlas);
        // Checked right after the request, so the callback must have run before Request returned.
        Assert.Equal("Items", asked?.Name);
    }

    [Fact]
    public void Scenes_with_the_same_name_are_unloaded_last_one_first()
    {
        var loads = _app.Do(() => new[] { 1, 2 }.Select(_ => CsRes.LoadSceneAsync("Town", EnLoadSceneMode.Additive)).ToList());
        Assert.Equal(.1f, loads[0].Progress);
        for (var i = 0; i < 4; i++) _app.Step();
        Assert.All(loads, load => Assert.True(load.IsDone && load.IsSuccess));
        Assert.True(CsRes.UnloadSceneAsync("town").IsSuccess);
        // The name fits both scenes, and the one loaded last has lost its handle while the first
        // is still valid.
        Assert.Equal((true, false), (loads[0].Handle!.IsValid, loads[1].Handle!.IsValid));
        Assert.True(CsRes.UnloadSceneAsync("Town").IsSuccess);
        Assert.False(CsRes.UnloadSceneAsync("Town").IsSuccess);
        Assert.Equal("[W][Scene] 卸载场景失败（场景未加载？）：Town", _lines[^1]);

        var given = _app.Do(() => CsRes.LoadSceneAsync("Town", EnLoadSceneMode.Additive));
        // Unloads a scene that is still loading. The load then ends as done but not successful,
        // and no scene may turn up later.
        Assert.True(CsRes.UnloadSceneAsync("Town").IsSuccess);
        for (var i = 0; i < 4; i++) _app.Step();
        Assert.Equal((true, false, null), (given.IsDone, given.IsSuccess, Scenes.Find("Town")));

        var missing = CsRes.LoadSceneAsync("None", EnLoadSceneMode.Additive);
        // An unknown scene fails at once, without a step.
        Assert.Equal((true, false, 0f), (missing.IsDone, missing.IsSuccess, missing.Progress));
    }

    [Fact]
    public void Loading_by_way_of_the_empty_scene_ends_in_the_requested_one()
    {
        CsRes.EmptySceneFlushEnabled = true;
        var load = _app.Do(() => CsRes.LoadSceneAsync("Town", suspendLoad: true));
        Assert.True(load.UnSuspend());
        Assert.Equal((false, 0f), (load.IsDone, load.Progress));
        // Holds each name once, in the order of first appearance, and so records the path from the
        // unnamed scene through "Empty" to "Town".
        var seen = new HashSet<string>();
        for (var i = 0; i < 20; i++)
        {
            _app.Step();
            seen.Add(Scenes.Active.Name);
        }
        Assert.True(load.IsDone && load.IsSuccess);
        Assert.Equal(["", "Empty", "Town"], seen);
        // The helper node of the detour must be gone once the scene is loaded.
        Assert.Null(Scenes.FindNode("[CsEmptySceneFlush]"));
    }

    [Fact]
    public void Assets_with_the_same_tag_are_loaded_together()
    {
        var none = new LoadAssetsByTagOperation<string>("none");
        // A tag without assets is finished on creation and counts as a success with an empty list.
        Assert.Equal((true, OperationStatus.Succeed, 0), (none.IsDone, none.Status, none.AssetObjects.Count));

        var two = new LoadAssetsByTagOperation<byte[]>(CsHotfixLoader.AotMetadataTag);
        Assert.False(_app.Do(() => two.IsDone));
        _app.Step();
        _app.Step();
        Assert.True(two.IsDone);
        // The source lists B before A, so the result is in order of address, not of listing.
        Assert.Equal(["a"u8.ToArray(), "b"u8.ToArray()], two.AssetObjects);
    }

    [Fact]
    public void Memory_is_logged_four_times_a_second_while_something_loads()
    {
        CsMemDiag.End("nothing began");
        Assert.Empty(_lines);
        CsMemDiag.Begin("load");
        CsMemDiag.SetProgressSource(() => .5f);
        // These steps make 1.1 seconds, enough for four ticks a quarter of a second apart; a fifth
        // would need 1.25.
        for (var i = 0; i < 11; i++) _app.Step(.1f);
        CsMemDiag.End("load");
        // A whole second after the end must not add another tick.
        _app.Step(1);
        Assert.Equal(
            ["begin:load", "tick1", "tick2", "tick3", "tick4", "end:load"],
            _lines.Where(l => l.Contains(" step=")).Select(l => l.Split(' ')[1])
        );
        Assert.Matches(@"step=load prog=50% used=\d+MB ", _lines[^1]);

        CsMemDiag.Begin("a load that hangs");
        for (var i = 0; i < 100; i++) _app.Step(.25f);
        // The 25 seconds would allow 100 ticks, but logging stops at tick 80, after 20 seconds,
        // with one more line behind it.
        Assert.Contains(" tick80 ", _lines[^2]);
    }

    [Fact]
    public void Values_are_joined_for_the_console()
    {
        SimpleDebugLog.dd.d("Start", 5, true);
        SimpleDebugLog.dd.SetSeperator(" | ");
        SimpleDebugLog.dd.d(1, 2);
        SimpleDebugLog.dd.ResetSeperator();
        // Without values a line is still written, an empty one.
        SimpleDebugLog.dd.dn();
        Assert.Equal(["Start, 5, True", "1 | 2", ""], _lines);
    }
}
