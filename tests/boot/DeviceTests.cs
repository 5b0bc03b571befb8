/*
 * Checks what a client keeps on disk, namely settings, secrets and the folder that holds them,
 * along with proxy routing and device properties. Values are mostly stored through one client and
 * read back through Later, which opens another client on the same folder, so that the answer has
 * to come from the files. Several tests damage, lock or block those files in between and check
 * which values survive.
 */
using Mrvn;

namespace Tests.Boot;

public class DeviceTests : ClientTest
{
    string SettingsPath => Path.Combine(App.DataFolder, "settings.jsonl");

    /// <summary>A new client on the same device.</summary>
    T Later<T>(Func<T> look)
    {
        // Disposed once look has returned, so whatever this client writes on closing is on disk
        // before the next call.
        using var next = new App(new() { DataFolder = App.DataFolder });
        return next.Do(look);
    }

    [Fact]
    public void Settings_survive_a_crash_that_truncated_the_last_line()
    {
        Settings.Set("volume", .5f);
        Settings.Set("name", "Ann\n\"é\"");
        Settings.Set("range", 1);
        Settings.Set("range", 2);
        Settings.Set("gone", 7);
        Settings.Remove("gone");
        // Leaves half a record without a line end, as a crash during a write would. The complete
        // record before it, with the value 2, has to win.
        File.AppendAllText(SettingsPath, "{\"Key\":\"range\",\"In");

        Assert.Equal(
            (.5f, "Ann\n\"é\"", 2, false),
            Later(() => (Settings.GetFloat("volume"), Settings.GetString("name"), Settings.GetInt("range"), Settings.Has("gone")))
        );
        // Writes behind the damaged end. If the new record were joined to the unfinished line, the
        // next client could not read the 3.
        Later(() => { Settings.Set("range", 3); return 0; });
        Assert.Equal(3, Later(() => Settings.GetInt("range")));
    }

    [Fact]
    public void A_value_of_another_type_counts_as_missing()
    {
        Settings.Set("a", "text");
        Assert.Equal(5, Settings.GetInt("a", 5));
    }

    [Fact]
    public void Outdated_lines_are_removed_from_the_settings_file()
    {
        for (var i = 0; i < 500; i++) Settings.Set("a", i);
        // Reads the last of 500 values through a new client before the lines are counted, so the
        // file must be down to one line once that client has closed.
        Assert.Equal(499, Later(() => Settings.GetInt("a")));
        Assert.Single(File.ReadAllLines(SettingsPath));
    }

    [Theory]
    [InlineData("settings.jsonl")]
    [InlineData("secrets/key.jsonl")]
    [InlineData("secrets/values.jsonl")]
    public void A_file_locked_by_another_program_keeps_its_content(string file)
    {
        Settings.Set("range", 1);
        Secrets.Set("account", "mine");
        using (new FileStream(Path.Combine(App.DataFolder, file), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Equal((2, "new"), Later(() =>
            {
                // Neither call may throw while the file is locked, and both new values must be
                // readable within this client, although one of them cannot reach the disk.
                Settings.Set("range", 2);
                Secrets.Set("account", "new");
                return (Settings.GetInt("range"), Secrets.Get("account"));
            }));
        // Just the store whose file was locked keeps its old value: locking the settings gives (1,
        // "new"), locking either file of the secrets gives (2, "mine"). A locked key file
        // therefore also keeps the stored secret as it was.
        var isOfSettings = file == "settings.jsonl";
        Assert.Equal(
            (isOfSettings ? 1 : 2, isOfSettings ? "new" : "mine"),
            Later(() => (Settings.GetInt("range"), Secrets.Get("account")))
        );
    }

    [Fact]
    public void Values_that_could_not_be_written_are_written_at_the_end()
    {
        var folder = Path.Combine(App.DataFolder, "secrets");
        // A file with the name of the folder keeps the secrets folder from being created, so the
        // first write fails.
        File.WriteAllText(folder, "in the way");
        using (var client = new App(new() { DataFolder = App.DataFolder }))
        {
            client.Do(() => Secrets.Set("account", "mine"));
            // No further Set follows, so the client has to write the value by itself, at the
            // latest when the using block disposes it.
            File.Delete(folder);
        }
        Assert.Equal("mine", Later(() => Secrets.Get("account")));
    }

    [Fact]
    public void Secrets_are_encrypted_on_disk_and_only_readable_under_their_own_name()
    {
        Secrets.Set("UserCredentialSecret", "hunter2-hunter2");
        var folder = Path.Combine(App.DataFolder, "secrets");
        var values = Path.Combine(folder, "values.jsonl");
        Assert.Equal("hunter2-hunter2", Later(() => Secrets.Get("UserCredentialSecret")));
        Assert.DoesNotContain("hunter2", string.Concat(Directory.GetFiles(folder).Select(File.ReadAllText)));
        // The mode is checked on Unix alone, because File.GetUnixFileMode is not supported on
        // Windows.
        foreach (var file in Directory.GetFiles(folder))
            if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));

        // Renames the record and leaves its encrypted value untouched. A null result shows that
        // the value is tied to the name it was stored under.
        File.WriteAllText(values, File.ReadAllText(values).Replace("UserCredentialSecret", "Other"));
        Assert.Null(Later(() => Secrets.Get("Other")));
    }

    [Fact]
    public void A_client_without_a_folder_of_its_own_leaves_nothing_behind()
    {
        var app = new App();
        app.Do(() => Settings.Set("a", 1));
        Assert.True(Directory.Exists(app.DataFolder));
        app.Dispose();
        Assert.False(Directory.Exists(app.DataFolder));
    }

    [Fact]
    public void A_second_copy_of_the_program_loses_nothing_and_sees_what_the_first_has_stored()
    {
        using var second = new App(new() { DataFolder = App.DataFolder });
        // The second client looks for the account before the first one stores it, so the Reload
        // below has to replace an answer it already had.
        second.Do(() => { Settings.Set("b", 1); Assert.Null(Secrets.Get("account")); });
        Settings.Set("a", 2);
        Secrets.Set("account", "first");
        second.Do(() =>
        {
            // Saving comes before reloading: a save that rewrote the file from this client's own
            // values would lose the "a" it has not seen yet.
            Settings.Save();
            Settings.Reload();
            Secrets.Reload();
            Assert.Equal((1, 2, "first"), (Settings.GetInt("b"), Settings.GetInt("a"), Secrets.Get("account")));
        });
    }

    /// <summary>A server with a key is known by it, also at another address; nobody else gets the account at the old one.</summary>
    [Theory]
    [InlineData("https://KEY@friend:8080/gate", "https://key@192.168.1.20:8080/gate", true)]
    [InlineData("https://KEY@friend:8080/gate", "https://other@friend:8080/gate", false)]
    [InlineData("http://localhost:8080/gate", "http://127.0.0.1:8080/gate", true)]
    [InlineData("http://friend:8080/gate", "http://friend:8090/gate", false)]
    [InlineData(null, "http://127.0.0.1:8080/gate", false)]
    public void Each_server_has_its_own_account(string? first, string then, bool isSame)
    {
        var home = App.DataFolder;
        using (var client = new App(new() { DataFolder = ClientFolder.Of(home, first) })) client.Do(() => Secrets.Set("account", "mine"));
        using var next = new App(new() { DataFolder = ClientFolder.Of(home, then) });
        Assert.Equal(isSame ? "mine" : null, next.Do(() => Secrets.Get("account")));
    }

    [Fact]
    public void Values_that_could_not_be_written_are_written_as_soon_as_possible()
    {
        var inTheWay = Path.Combine(App.DataFolder, "disk");
        File.WriteAllText(inTheWay, "");
        var options = new AppOptions { DataFolder = Path.Combine(inTheWay, "client"), Log = _ => { } };
        using var app = new App(options);
        app.Do(() =>
        {
            Settings.Set("a", 1);
            Secrets.Set("b", "2");
            Assert.Equal((1, "2"), (Settings.GetInt("a"), Secrets.Get("b")));
            File.Delete(inTheWay);
            Settings.Set("c", 3);
            Secrets.Set("d", "4");
        });
        // The first client is still open here, so its disposal cannot have written the values. The
        // Set calls after the deletion must have written "a" and "b" too.
        using var next = new App(options);
        Assert.Equal((1, 3, "2", "4"), next.Do(() => (Settings.GetInt("a"), Settings.GetInt("c"), Secrets.Get("b"), Secrets.Get("d"))));
    }

    [Fact]
    public void Local_addresses_never_use_a_proxy()
    {
        var route = new WebRoute(new System.Net.WebProxy("http://proxy:1"));
        // A null means a direct connection. The proxy comes back with a trailing slash because Uri
        // normalises it.
        Assert.Equal([null, null, null, "http://proxy:1/"],
            new[] { "http://127.0.0.1:8080/gate", "http://localhost/gate", "http://[::1]/gate", "https://gate.test/gate" }.Select(to =>
                route.GetProxy(new(to))?.ToString()
            )
        );
    }

    [Fact]
    public void The_device_reports_its_properties()
    {
        Assert.InRange(Device.BatteryLevel, -1, 1);
        Assert.Matches("^[a-z]{2}$", Device.Language);
        Assert.NotEmpty(Device.Model);
        _ = (Device.Charge, Device.Network);
        App.Options.Device.Margins = new(10, 20, 30, 40);
        // The margins are taken off on both sides: 1240 + 10 + 30 = 1280 wide and 660 + 20 + 40 =
        // 720 high.
        Assert.Equal(new(10, 20, 1240, 660), Device.SafeArea);
    }
}
