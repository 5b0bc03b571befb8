using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using ClientCommon;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Server;

/// <summary>
/// Everything that outlives the process: one JSON document per owner and class of state. A rule changes the objects that it is given;
/// <see cref="Commit"/> then writes all that differ in one transaction, and <see cref="Rollback"/> restores them.
/// </summary>
public sealed class Store : IDisposable
{
    readonly SqliteConnection _connection;
    readonly SqliteCommand _read, _write, _erase, _begin, _commit, _rollback;
    readonly HashSet<Document> _touched = [];
    readonly List<string> _erased = [];
    readonly List<Action> _undo = [];
    readonly List<Document> _watched = [];
    readonly SortedSet<string> _slips = [];
    readonly string? _copy;
    readonly ManualResetEventSlim _isClosing = new();
    Task _copying = Task.CompletedTask;

    /// <summary>Finds state that was changed although the rule had only asked to read it. Slow, so only for tests.</summary>
    public bool IsWatchful { get; init; }

    /// <param name="folder">the data folder; created if it is missing</param>
    /// <param name="isLasting">whether commits survive a power cut; tests don't need that and save the wait for the disk</param>
    public Store(string folder, bool isLasting = true)
    {
        var file = Path.Combine(Directory.CreateDirectory(folder).FullName, "game.db");
        _connection = ConnectionTo(file);
        _copy = isLasting ? CopyIn(folder) : null;
        TakeCopy(file);
        Open(file, isLasting);
        _read = Command("SELECT json FROM documents WHERE owner = $owner AND state = $state", "$owner", "$state");
        _write = Command(
            "INSERT INTO documents VALUES ($owner, $state, $json) ON CONFLICT DO UPDATE SET json = excluded.json",
            "$owner",
            "$state",
            "$json"
        );
        _erase = Command("DELETE FROM documents WHERE owner = $owner", "$owner");
        (_begin, _commit, _rollback) = (Command("BEGIN"), Command("COMMIT"), Command("ROLLBACK"));
    }

    /// <summary>Where a data folder has its copy, if there is one yet.</summary>
    public static string CopyIn(string folder) => Path.Combine(folder, "game.copy.db");

    /// <summary>
    /// Renews the copy on another thread, because that takes seconds once there are thousands of heroes. Fails if the file is damaged, and
    /// then the last good copy stays.
    /// </summary>
    public Task KeepCopy() => _copy == null || !_copying.IsCompleted ? _copying : _copying = Task.Run(() => CopyTo(_copy));

    void CopyTo(string copy)
    {
        var next = $"{copy}.new";
        File.Delete(next);
        try
        {
            using (var connection = ConnectionTo(next))
            {
                connection.Open();
                using (var hurry = Command(connection, "PRAGMA synchronous=OFF"))
                    hurry.ExecuteNonQuery(); // the game would have to wait for the disk, too
                Copy(_connection.Handle!, connection.Handle!);
                using var check = Command(connection, "PRAGMA quick_check(1)");
                if (check.ExecuteScalar() is not "ok" and var fault)
                    throw new InvalidDataException($"The saved data is damaged. {fault}"); // copying alone would overlook some faults
            }
            using (var whole = File.OpenHandle(next, access: FileAccess.ReadWrite))
                RandomAccess.FlushToDisk(whole);
            File.Move(next, copy, overwrite: true);
        }
        finally
        {
            File.Delete(next); // half a copy on a full disk would leave no room for the heroes themselves
        }
    }

    /// <summary>
    /// Copies a few pages at a time, and leaves the file to the game in between. What it saves there gets into the copy, too.
    /// </summary>
    void Copy(sqlite3 from, sqlite3 to)
    {
        const int pages = 100, pause = 20;
        using var backup = raw.sqlite3_backup_init(to, "main", from, "main");
        int state;
        do
        {
            _isClosing.Wait(pause);
            state = backup.IsInvalid ? raw.sqlite3_errcode(to) : raw.sqlite3_backup_step(backup, pages);
        } while (state == raw.SQLITE_OK || state is raw.SQLITE_BUSY or raw.SQLITE_LOCKED && !_isClosing.IsSet);
        SqliteException.ThrowExceptionForRC(state, to);
    }

    /// <summary>
    /// If the file is gone or, as after some power cuts, empty, its copy takes its place. Otherwise a new world would begin, and replace
    /// the copy the next day. What is left of the lost file's journal would damage the copy.
    /// </summary>
    void TakeCopy(string file)
    {
        if (!File.Exists(_copy) || new FileInfo(file) is { Exists: true, Length: > 0 })
            return;
        File.Delete($"{file}-wal");
        File.Copy(_copy, file, overwrite: true);
    }

    /// <summary>Receives a line for each document that can't be read.</summary>
    internal Action<string> Log { get; set; } = _ => { };

    /// <summary>How many bytes have been written to the file. Even a small change writes whole pages.</summary>
    internal long Written
    {
        get
        {
            const int page = 4096;
            raw.sqlite3_db_status(_connection.Handle!, raw.SQLITE_DBSTATUS_CACHE_WRITE, out var pages, out _, 0);
            return (long)pages * page;
        }
    }

    /// <summary>All owners that have a document of this class.</summary>
    public List<string> OwnersOf<T>()
    {
        var owners = new List<string>();
        using var command = Command("SELECT owner FROM documents WHERE state = $state", "$state");
        command.Parameters[0].Value = Document.NameOf(typeof(T));
        using var reader = command.ExecuteReader();
        while (reader.Read())
            owners.Add(reader.GetString(0));
        return owners;
    }

    internal Document Load(string owner, Type type)
    {
        _read.Parameters[0].Value = owner;
        _read.Parameters[1].Value = Document.NameOf(type);
        var document = new Document(owner, type, (byte[]?)_read.ExecuteScalar());
        try
        {
            _ = document.Value;
        }
        catch (InvalidDataException fault)
        {
            Log($"{fault.Message} The document is left unchanged.");
            document.IsReadable = false;
        }
        if (IsWatchful && document.IsReadable)
            _watched.Add(document);
        return document;
    }

    /// <summary>Keeps an unreadable document under another name and starts a new one.</summary>
    internal Document PutAside(Document document)
    {
        using var command = Command(
            "UPDATE OR REPLACE documents SET state = state || ' (unreadable)' WHERE owner = $owner AND state = $state",
            "$owner",
            "$state"
        );
        (command.Parameters[0].Value, command.Parameters[1].Value) = (document.Owner, Document.NameOf(document.Type));
        command.ExecuteNonQuery();
        return new Document(document.Owner, document.Type, null);
    }

    internal void Touch(Document document)
    {
        if (_touched.Add(document) && IsWatchful)
            Watch(document);
    }

    /// <summary>Checks that a document is still as it was saved before a rule may change it.</summary>
    void Watch(Document document)
    {
        if (document.IsChanged)
            _slips.Add(Document.NameOf(document.Type));
    }

    /// <summary>Deletes all documents of an owner with the next commit.</summary>
    public void Erase(Owner owner) => _erased.Add(owner.Key);

    /// <summary>Registers how to undo a change in memory if the running rule fails.</summary>
    public void OrElse(Action undo) => _undo.Add(undo);

    public void Commit()
    {
        if (_touched.Count + _erased.Count > 0)
            Save();
        Forget();
    }

    void Save()
    {
        _touched.RemoveWhere(document => _erased.Contains(document.Owner));
        var changes = _touched.Select(document => (document, json: document.Write())).Where(change => change.json != null).ToList();
        if (changes.Count + _erased.Count > 0)
            InTransaction(() =>
            {
                changes.ForEach(change => Write(change.document, change.json!));
                _erased.ForEach(Erase);
            });
        changes.ForEach(change => change.document.Saved = change.json!);
    }

    public void Rollback()
    {
        foreach (var document in _touched)
            document.Restore();
        foreach (var undo in Enumerable.Reverse(_undo))
            undo();
        Forget();
    }

    public void Dispose()
    {
        _isClosing.Set();
        Task.WaitAny(_copying);
        _connection.Dispose();
        _watched.ForEach(Watch);
        if (_slips.Count > 0)
            throw new InvalidOperationException($"Changed through Peek, and so not saved: {string.Join(", ", _slips)}");
    }

    void Forget()
    {
        _touched.Clear();
        if (_erased.Count > 0)
            _watched.RemoveAll(document => _erased.Contains(document.Owner));
        _erased.Clear();
        _undo.Clear();
    }

    void Write(Document document, byte[] json)
    {
        _write.Parameters[0].Value = document.Owner;
        _write.Parameters[1].Value = Document.NameOf(document.Type);
        _write.Parameters[2].Value = json;
        _write.ExecuteNonQuery();
    }

    void Erase(string owner)
    {
        _erase.Parameters[0].Value = owner;
        _erase.ExecuteNonQuery();
    }

    void InTransaction(Action work)
    {
        _begin.ExecuteNonQuery();
        try
        {
            work();
            _commit.ExecuteNonQuery();
        }
        catch
        {
            TakeBack();
            throw;
        }
    }

    /// <summary>
    /// On a full or broken disk SQLite has often rolled back already. Its error about that must not hide the original one.
    /// </summary>
    void TakeBack()
    {
        try
        {
            _rollback.ExecuteNonQuery();
        }
        catch (SqliteException)
        {
            // There is no open transaction any more.
        }
    }

    void Open(string file, bool isLasting)
    {
        try
        {
            _connection.Open();
            // Never shared with a second server, which wouldn't see what this one holds in memory.
            Do($"PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=WAL; PRAGMA synchronous={(isLasting ? "FULL" : "OFF")}");
            Do("CREATE TABLE IF NOT EXISTS documents (owner TEXT, state TEXT, json BLOB, PRIMARY KEY (owner, state)) WITHOUT ROWID");
        }
        catch (SqliteException fault)
        {
            _connection.Dispose();
            const int busy = 5;
            throw new IOException(
                fault.SqliteErrorCode == busy
                    ? $"{file} is in use. Close the game, or the server that has it open."
                    : $"{file} can't be used: {fault.Message}",
                fault
            );
        }
    }

    /// <summary>Disposes of the command at once. Left to the garbage collector, it could keep the file open after shutdown.</summary>
    void Do(string sql)
    {
        using var command = Command(sql);
        command.ExecuteNonQuery();
    }

    static SqliteConnection ConnectionTo(string file) =>
        new(
            new SqliteConnectionStringBuilder
            {
                DataSource = file,
                Pooling = false,
                DefaultTimeout = 1,
            }.ToString()
        );

    SqliteCommand Command(string sql, params string[] parameters) => Command(_connection, sql, parameters);

    static SqliteCommand Command(SqliteConnection connection, string sql, params string[] parameters)
    {
        var command = connection.CreateCommand();
        command.CommandText = sql;
        foreach (var name in parameters)
            command.Parameters.Add(new SqliteParameter { ParameterName = name });
        return command;
    }
}

/// <summary>
/// The name that a feature, or a class that it stores, had when players first saved something in it. The store keeps using that name.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StoredAsAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>One stored object: its current state, and the text that was last saved.</summary>
sealed class Document(string owner, Type type, byte[]? saved)
{
    static readonly JsonSerializerOptions Json = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { NameMembersOfFamilies } },
    };

    static readonly ConcurrentDictionary<Type, string> Names = [];

    object? _value;

    public string Owner => owner;
    public Type Type => type;

    /// <summary>
    /// "Mails.Box" for the class Box inside the feature Mails, or the names that both once had: see <see cref="StoredAsAttribute"/>.
    /// </summary>
    public static string NameOf(Type type) =>
        Names.GetOrAdd(type, type => type.DeclaringType == null ? WordFor(type) : $"{WordFor(type.DeclaringType)}.{WordFor(type)}");

    static string WordFor(Type type) => type.GetCustomAttribute<StoredAsAttribute>()?.Name ?? type.Name;

    /// <summary>What the store holds; for a document that was never written, the text of a fresh object.</summary>
    public byte[] Saved { get; set; } = saved ?? Text(Activator.CreateInstance(type)!);
    public object Value => _value ??= Read();


    /// <summary>False if the document was damaged, or if its class has changed too much since.</summary>
    public bool IsReadable { get; set; } = true;

    /// <summary>The new text, or null when nothing has changed.</summary>
    public byte[]? Write()
    {
        var json = Text(Value);
        return json.AsSpan().SequenceEqual(Saved) ? null : json;
    }

    public void Restore() => _value = null;

    /// <summary>Whether it differs from what was saved. New fields of a newer class don't count.</summary>
    public bool IsChanged => _value != null && !Text(_value).AsSpan().SequenceEqual(Text(JsonSerializer.Deserialize(Saved, type, Json)!));

    object Read()
    {
        try
        {
            return JsonSerializer.Deserialize(Saved, type, Json) ?? throw new JsonException("It is empty.");
        }
        catch (Exception fault) when (fault is JsonException or NotSupportedException)
        {
            throw new InvalidDataException($"{NameOf(type)} of {owner} can't be read. {fault.Message}", fault);
        }
    }

    static byte[] Text(object value) => JsonSerializer.SerializeToUtf8Bytes(value, value.GetType(), Json);

    /// <summary>An abstract record of the protocol, such as an inventory object, is stored with the name of its class.</summary>
    static void NameMembersOfFamilies(JsonTypeInfo info)
    {
        if (!info.Type.IsAbstract || !info.Type.IsAssignableTo(typeof(PDPacketData)))
            return;
        info.PolymorphismOptions = new();
        foreach (var member in info.Type.Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(info.Type)))
            info.PolymorphismOptions.DerivedTypes.Add(new(member, member.Name));
    }
}
