/*
 * Checks that downloaded assemblies run only with a valid signature and are loaded in the order of
 * their layers. Compile builds small assemblies in memory, and Run writes them to a temporary
 * folder, starts a client on it and returns the status text of the loader. Loaded assemblies stay
 * in the test process, so the tests put a new GUID into the names of those they load.
 */
using System.Security.Cryptography;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Mrvn;

namespace Tests.Boot;

public class HotfixTests
{
    /// <summary>
    /// References the core library and the images in uses, so one compiled assembly can build on
    /// another. Source that does not compile fails the test here, not later in the loader.
    /// </summary>
    static byte[] Compile(string name, string text = "public class Extra {}", params byte[][] uses)
    {
        var bytes = new MemoryStream();
        var code = CSharpSyntaxTree.ParseText(text);
        Assert.True(
            CSharpCompilation
                .Create(
                    name,
                    [code],
                    [
                        MetadataReference.CreateFromFile(typeof(object).Assembly.Location),
                        .. uses.Select(other => MetadataReference.CreateFromImage(other)),
                    ],
                    new(OutputKind.DynamicallyLinkedLibrary)
                )
                .Emit(bytes)
                .Success
        );
        return bytes.ToArray();
    }

    /// <summary>Starts a client with these files and returns the result of its code update.</summary>
    static string Run(Dictionary<string, byte[]> files, string publicKey)
    {
        using var folder = new TempFolder();
        foreach (var (file, bytes) in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, file))!);
            File.WriteAllBytes(Path.Combine(folder, file), bytes);
        }
        using var app = new App(
            new()
            {
                Sources = [new TextSource { ["PkgConfig.json"] = """{"EPlayMode":1,"Url":""}""" }, new FolderSource(folder)],
                Log = _ => { },
            }
        );
        app.Do(() =>
        {
            // The key has to be in place before the start, which sets off the code update that
            // checks signatures against it.
            AssetCryptoConfig.Settings = new("x", [1, 2, 3, 4], publicKey);
            CsBoot.EnsureStarted();
        });
        // The update advances with the steps of the app. Nothing waits for its end, so it has to
        // finish within these 20 steps or Describe reports an earlier state.
        for (var i = 0; i < 20; i++) app.Step();
        return app.Do(CsHotfixLoader.Describe);
    }

    [Fact]
    public void Downloaded_code_runs_only_with_the_publishers_signature()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var publicKey = Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());
        var name = $"Extra{Guid.NewGuid():N}.Model";
        var bytes = Compile(name);
        var file = $"{CsHotfixLoader.DllCollectPath}/{name}.dll";
        // The signature covers the name as well as the bytes, so a valid one cannot be moved to
        // another assembly.
        byte[] Sign(string signed) => key.SignData(CsHotfixLoader.SignedData(signed, bytes), HashAlgorithmName.SHA256);
        Dictionary<string, byte[]> Files(byte[]? signature) =>
            signature is null
                ? new() { [file + ".bytes"] = bytes }
                : new() { [file + ".bytes"] = bytes, [file + ".sig.bytes"] = signature };

        // The three refusals come before the first success, because from then on the process holds
        // an assembly of this name.
        Assert.Equal($"Hotfix=ERR({name}: the assembly is not signed)", Run(Files(null), publicKey));
        // Made with the right key over the same bytes, but for the name "Other", and therefore
        // refused.
        Assert.Equal($"Hotfix=ERR({name}: the assembly's signature is wrong)", Run(Files(Sign("Other")), publicKey));
        Assert.Equal($"Hotfix=ERR({name}: no public key is set for downloaded code)", Run(Files(Sign(name)), ""));
        Assert.Equal("Hotfix=OK(aot=0/0, asm=1/1)", Run(Files(Sign(name)), publicKey));
        // The assembly is already loaded in this process.
        Assert.Equal("Hotfix=OK(aot=0/0, asm=0/1)", Run(Files(Sign(name)), publicKey));
    }

    [Fact]
    public void Downloaded_code_can_use_the_layers_below()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var name = $"Lamp{Guid.NewGuid():N}";
        var model = Compile(name + ".Model", "public class Oil { public int Hours = 7; }");
        // Compiled against the model, so Lamp works only if the runtime finds the loaded model
        // assembly when Hours is read.
        var view = Compile(name + ".ModelView", "public class Lamp { public int Hours => new Oil().Hours; }", model);
        Dictionary<string, byte[]> files = [];
        foreach (var (layer, bytes) in new[] { (name + ".Model", model), (name + ".ModelView", view) })
        {
            files[$"{CsHotfixLoader.DllCollectPath}/{layer}.dll.bytes"] = bytes;
            files[$"{CsHotfixLoader.DllCollectPath}/{layer}.dll.sig.bytes"] = key.SignData(
                CsHotfixLoader.SignedData(layer, bytes),
                HashAlgorithmName.SHA256
            );
        }
        Assert.Equal("Hotfix=OK(aot=0/0, asm=2/2)", Run(files, Convert.ToBase64String(key.ExportSubjectPublicKeyInfo())));
        var lamp = AppDomain.CurrentDomain.GetAssemblies().Single(loaded => loaded.GetName().Name == name + ".ModelView").GetType("Lamp")!;
        // Reading the property runs the downloaded code: Lamp creates an Oil from the other
        // assembly and passes on its 7.
        Assert.Equal(7, lamp.GetProperty("Hours")!.GetValue(Activator.CreateInstance(lamp)));
    }

    [Fact]
    public void Assemblies_are_loaded_layer_by_layer()
    {
        string[] names = ["Game.HotfixView.dll", "game.model.dll", "Game.Hotfix.dll", "Tools.dll", "Game.ModelView.dll"];
        var order = names
            .Select(n => new PackageAsset(n + ".bytes", []))
            .Order(Comparer<PackageAsset>.Create(CsHotfixLoader.CompareAssetInfo))
            .Select(a => a.Location);
        // Case plays no part in finding the layer, a name without a layer goes last, and Location
        // comes without the ".bytes" ending.
        Assert.Equal(["game.model.dll", "Game.ModelView.dll", "Game.Hotfix.dll", "Game.HotfixView.dll", "Tools.dll"], order);
    }
}
