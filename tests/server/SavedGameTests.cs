using System.Text;
using System.Text.Json.Nodes;
using ClientCommon;
using Microsoft.Data.Sqlite;
using Server;

namespace Tests.Server;

/// <summary>
/// Players still have everything after classes were renamed. <c>SavedGame.tsv</c> has the owner, name and text of each document of a game:
/// two heroes of one guild, one of whom has done a little of everything. It was compiled from what the server's tests had stored in the
/// end. A feature that stores something new may add a line; the others stay as they are.
/// </summary>
public sealed class SavedGameTests : BraveWorld
{
    sealed record Saved(string Owner, string Name, string Json);

    static readonly Saved[] s_saved =
    [
        .. File.ReadLines(Path.Combine(ContentFolder.Home, "../tests/server/SavedGame.tsv"))
            .Select(line => line.Split('\t'))
            .Select(cells => new Saved(cells[0], cells[1], cells[2])),
    ];

    protected override Game Open()
    {
        if (!File.Exists(Path.Combine(Folder, "game.db")))
            Save();
        return base.Open();
    }

    [Fact]
    public void Every_document_is_read_and_none_loses_a_value()
    {
        var types = typeof(Rules).Assembly.GetTypes().ToLookup(Document.NameOf);
        Assert.Equal(
            [],
            s_saved
                .Where(saved => types[saved.Name].Count() != 1)
                .Select(saved => $"{types[saved.Name].Count()} classes for {saved.Name}: has one been renamed without [StoredAs]?")
                .Distinct()
        );
        Assert.Equal(
            [],
            s_saved
                .Where(saved => !Keeps(JsonNode.Parse(Now(saved, types[saved.Name].Single())), JsonNode.Parse(saved.Json)))
                .Select(saved => $"{saved.Name} of {saved.Owner}")
        );
    }

    [Fact]
    public void Both_heroes_log_in_with_what_they_had()
    {
        foreach (var hero in Game.People.Heroes.ToArray())
        {
            var (sheet, player) = (hero.Peek<HeroSheet>(), Join($"{hero.Peek<HeroSheet>().AccountId:N}.saved"));
            player.LogIn();
            player.EnterWorld(hero.Id);
            var login = Body.DeserializeRaw<HeroLoginResponseBody>(Everything(player));
            Assert.Equal((sheet.Name, sheet.Level, sheet.Gold), (login.name, login.level, login.gold));
            Assert.NotEmpty(login.placedInventorySlots);
        }
        Pass(70);
        Assert.Equal([], Log);
    }

    /// <summary>The document as the store would write it today.</summary>
    static byte[] Now(Saved saved, Type type) =>
        new Document(saved.Owner, type, Encoding.UTF8.GetBytes(saved.Json)) is var document && document.Write() is { } changed
            ? changed
            : document.Saved;

    /// <summary>New fields may have been added.</summary>
    static bool Keeps(JsonNode? now, JsonNode? saved) => saved switch
    {
        JsonObject fields => now is JsonObject all && fields.All(field => Keeps(all[field.Key], field.Value)),
        JsonArray rows => now is JsonArray all && all.Count == rows.Count && rows.Zip(all).All(pair => Keeps(pair.Second, pair.First)),
        _ => JsonNode.DeepEquals(now, saved),
    };

    void Save()
    {
        using var file = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = Path.Combine(Folder, "game.db"), Pooling = false }.ToString()
        );
        file.Open();
        using var write = file.CreateCommand();
        write.CommandText = "CREATE TABLE documents (owner TEXT, state TEXT, json BLOB, PRIMARY KEY (owner, state)) WITHOUT ROWID";
        write.ExecuteNonQuery();
        write.CommandText = "INSERT INTO documents VALUES ($owner, $state, $json)";
        foreach (var saved in s_saved)
        {
            write.Parameters.Clear();
            write.Parameters.AddWithValue("$owner", saved.Owner);
            write.Parameters.AddWithValue("$state", saved.Name);
            write.Parameters.AddWithValue("$json", Encoding.UTF8.GetBytes(saved.Json));
            write.ExecuteNonQuery();
        }
    }
}
