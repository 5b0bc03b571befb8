/*
 * Packs a content folder, protects a single file or creates a signing key, depending on the plain
 * words of the command line. Run picks the command inside the app and its result is the exit code:
 * 0 for success, 2 for words that fit no command. Expected failures print only their message and
 * give 1.
 */
using System.Security.Cryptography;
using Pack;

const string Help = """
    pack CONTENT TARGET [--version V] [--protect BUNDLE,...|all] [--seed SEED] [--sign KEY.pem]
        packs a content folder into a server's folder, such as assets/PC/3
    pack protect FILE TARGET [--seed SEED]
        puts one file into a protected container
    pack key KEY.pem
        creates a key for signing code assemblies and prints its public half for AssetCrypto.json
    """;

// Words end at the first option, so options have to come after them.
var words = args.TakeWhile(a => !a.StartsWith("--")).ToArray();
string? Option(string name) => Array.IndexOf(args, "--" + name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

// Protecting bundles needs a client's app.
using var app = new App();
try { return app.Do(Run); }
catch (Exception e)
    when (e
            is IOException
                or UnauthorizedAccessException
                or ArgumentException
                or FormatException
                or InvalidOperationException
                or CryptographicException
    )
{
    Console.Error.WriteLine(e.Message);
    return 1;
}

int Run()
{
    if (Option("seed") is { } seed) AssetCryptoConfig.SetRemoteSeed(seed);
    // The key case must stay above the general one, which also takes two words; a content folder
    // named key needs a path such as ./key.
    switch (words)
    {
        case ["key", var file]: return MakeKey(file);
        case ["protect", var from, var to]: return Protect(from, to);
        case [var content, var target]: return Package(content, target);
        default:
            Console.Error.WriteLine(Help);
            return 2;
    }
}

int Package(string content, string target)
{
    // Names must match the writer's lower-case bundle names, such as base or gui-shop for files
    // below GUI/Shop.
    var chosen = Option("protect")?.Split(',') ?? [];
    using var key = ReadKey(Option("sign"));
    var manifest = new PackageWriter(content, target)
    {
        Version = Option("version") ?? DateTime.UtcNow.ToString("yyyyMMdd-HHmmss"),
        IsProtected = name => chosen.Contains("all") || chosen.Contains(name),
        Key = key,
    }.Write();
    foreach (var bundle in manifest.Bundles)
        Console.WriteLine(
            $"{bundle.Size,10:N0}  {bundle.Assets.Count,5} files  {(bundle.Protected ? "protected" : "         ")}  {bundle.Name}"
        );
    Console.WriteLine($"version {manifest.Version} in {target}");
    return 0;
}

// Null means that nothing gets signed; otherwise the caller has to dispose the key.
static ECDsa? ReadKey(string? file)
{
    if (file is null) return null;
    var key = ECDsa.Create();
    key.ImportFromPem(File.ReadAllText(file));
    return key;
}

// The salt comes from the name of the source file, not of the target.
static int Protect(string from, string to)
{
    File.WriteAllBytes(to, AssetCryptoTransform.Encrypt(File.ReadAllBytes(from), AssetCryptoTransform.MakeSalt(Path.GetFileName(from))));
    return 0;
}

static int MakeKey(string file)
{
    using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
    // CreateNew fails if the file exists, so an existing key is never overwritten.
    var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
    // Set at creation, so the private key is at no moment readable by other users; Windows doesn't
    // support this option.
    if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
    using (var writer = new StreamWriter(file, options)) writer.Write(key.ExportPkcs8PrivateKeyPem());
    Console.WriteLine(Convert.ToBase64String(key.ExportSubjectPublicKeyInfo()));
    return 0;
}
