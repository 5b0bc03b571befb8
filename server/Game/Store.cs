using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using ClientCommon;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Everything that outlives the process: one JSON document per owner and class of state. A rule changes the objects
/// that it gets; <see cref="Commit"/> then writes all that differ in one transaction, <see cref="Rollback"/> puts
/// them back as they were.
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

    /// <summary>Tells in the end what was changed although a rule only said that it would look. Takes time: for tests.</summary>
    public bool IsWatchful { get; init; }

    /// <param name="folder">the data folder; it is made when it is missing</param>
    /// <param name="isLasting">what is committed outlives a power cut; tests don't need that, and save the wait for the disk</param>
    public Store(string folder, bool isLasting = true)
    {
        var file = Path.Combine(Directory.CreateDirectory(folder).FullName, "game.db");
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = 1 }.ToString());
        Open(file, isLasting);
        _read = Command("SELECT json FROM documents WHERE owner = $owner AND state = $state", "$owner", "$state");
        _write = Command("INSERT INTO documents VALUES ($owner, $state, $json) ON CONFLICT DO UPDATE SET json = excluded.json", "$owner", "$state", "$json");
        _erase = Command("DELETE FROM documents WHERE owner = $owner", "$owner");
        (_begin, _commit, _rollback) = (Command("BEGIN"), Command("COMMIT"), Command("ROLLBACK"));
    }

    /// <summary>Hears of documents that can't be read.</summary>
    internal Action<string> Log { get; set; } = _ => { };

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
            Log($"{fault.Message} It is left as it is.");
            document.IsReadable = false;
        }
        if (IsWatchful && document.IsReadable)
            _watched.Add(document);
        return document;
    }

    /// <summary>Keeps an unreadable document under another name and begins it anew.</summary>
    internal Document PutAside(Document document)
    {
        using var command = Command("UPDATE OR REPLACE documents SET state = state || ' (unreadable)' WHERE owner = $owner AND state = $state", "$owner", "$state");
        (command.Parameters[0].Value, command.Parameters[1].Value) = (document.Owner, Document.NameOf(document.Type));
        command.ExecuteNonQuery();
        return new Document(document.Owner, document.Type, null);
    }

    internal void Touch(Document document)
    {
        if (_touched.Add(document) && IsWatchful)
            Watch(document);
    }

    /// <summary>Before anybody says that it will change a document, it is as it was saved.</summary>
    void Watch(Document document)
    {
        if (document.IsChanged)
            _slips.Add(Document.NameOf(document.Type));
    }

    /// <summary>Forgets an owner with the next commit.</summary>
    public void Erase(Owner owner) => _erased.Add(owner.Key);

    /// <summary>How to take back a change in memory, should the rule that is running fail.</summary>
    public void OrElse(Action undo) => _undo.Add(undo);

    public void Commit()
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
        Forget();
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

    /// <summary>On a full or broken disk SQLite has often done so by itself; what it says then must not hide the reason.</summary>
    void TakeBack()
    {
        try
        {
            _rollback.ExecuteNonQuery();
        }
        catch (SqliteException)
        {
            // No transaction is open any more.
        }
    }

    void Open(string file, bool isLasting)
    {
        try
        {
            _connection.Open();
            // Never shared with a second server: it would not see what this one holds in memory.
            Do($"PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=WAL; PRAGMA synchronous={(isLasting ? "FULL" : "OFF")}");
            Do("CREATE TABLE IF NOT EXISTS documents (owner TEXT, state TEXT, json BLOB, PRIMARY KEY (owner, state)) WITHOUT ROWID");
        }
        catch (SqliteException fault)
        {
            _connection.Dispose();
            const int busy = 5;
            throw new IOException(fault.SqliteErrorCode == busy ? $"{file} is in use by another server." : $"{file} can't be used: {fault.Message}", fault);
        }
    }

    /// <summary>A command that is left to the garbage collector may hold the file after the end.</summary>
    void Do(string sql)
    {
        using var command = Command(sql);
        command.ExecuteNonQuery();
    }

    SqliteCommand Command(string sql, params string[] parameters)
    {
        var command = _connection.CreateCommand();
        command.CommandText = sql;
        foreach (var name in parameters)
            command.Parameters.Add(new SqliteParameter { ParameterName = name });
        return command;
    }
}

/// <summary>The name that a feature, or a class that it stores, had when players began to have something of it. The store goes on using it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StoredAsAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>One stored object: as it is now, and as it was last saved.</summary>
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

    /// <summary>"Mails.Box" for the class Box inside the feature Mails, whatever they are called by now: <see cref="StoredAsAttribute"/>.</summary>
    public static string NameOf(Type type) => Names.GetOrAdd(type, type => type.DeclaringType == null ? WordFor(type) : $"{WordFor(type.DeclaringType)}.{WordFor(type)}");

    static string WordFor(Type type) => type.GetCustomAttribute<StoredAsAttribute>()?.Name ?? type.Name;

    /// <summary>What the store holds; for a document that was never written, what a fresh object looks like.</summary>
    public byte[] Saved { get; set; } = saved ?? Text(Activator.CreateInstance(type)!);
    public object Value => _value ??= Read();


    /// <summary>No: it was damaged, or its class has changed too much since.</summary>
    public bool IsReadable { get; set; } = true;

    /// <summary>The new text, or null when nothing has changed.</summary>
    public byte[]? Write()
    {
        var json = Text(Value);
        return json.AsSpan().SequenceEqual(Saved) ? null : json;
    }

    public void Restore() => _value = null;

    /// <summary>Differs from what was saved; that a newer class has more fields is no change.</summary>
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
