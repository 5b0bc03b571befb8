using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Xml.Linq;
using Microsoft.Build.Framework;
using Microsoft.Build.Utilities;

/// <summary>
/// Writes one file with the licences of all packages from which something is published. Packages with the same text share it. Many packages
/// only name their licence, so licences/ has its text; a text with the name of a package replaces the package's own.
/// </summary>
public sealed class CollectLicences : Task
{
    /// <summary>All files that are published, where they come from.</summary>
    [Required]
    public string[] Files { get; set; }

    /// <summary>The folder of all packages.</summary>
    [Required]
    public string Packages { get; set; }

    [Required]
    public string Texts { get; set; }

    /// <summary>Licences of files that come from no package.</summary>
    public string[] More { get; set; } = [];

    [Required]
    public string Target { get; set; }

    public override bool Execute()
    {
        var sections =
            from folder in Files.Where(file => file.StartsWith(Packages)).Select(PackageOf).Distinct().OrderBy(folder => folder)
            let nuspec = XDocument.Load(Directory.GetFiles(folder, "*.nuspec")[0])
            let about = nuspec.Descendants().ToLookup(element => element.Name.LocalName, element => element.Value)
            let owner = about["copyright"].Concat(about["authors"]).First()
            from text in TextsOf(folder, about["id"].First(), about["license"].FirstOrDefault())
            group $"{about["id"].First()} {about["version"].First()}, {owner}" by text into packages
            select string.Join("\n", packages) + "\n\n" + packages.Key;
        Directory.CreateDirectory(Path.GetDirectoryName(Target));
        File.WriteAllText(Target, string.Join($"\n\n{new string('=', 100)}\n\n", sections.Concat(More.Select(TextIn))) + "\n");
        return true;
    }

    // Each version of a package has a folder, such as skiasharp/4.155.0.
    string PackageOf(string file) =>
        Path.Combine([Packages, .. file.Substring(Packages.Length).TrimStart('/', '\\').Split('/', '\\').Take(2)]);

    IEnumerable<string> TextsOf(string folder, string name, string licence)
    {
        var own = Directory.GetFiles(folder).ToLookup(file => Path.GetFileNameWithoutExtension(file).ToUpperInvariant());
        var licences = File.Exists(TextOf(name)) ? [TextOf(name)] : own["LICENSE"].DefaultIfEmpty(TextOf(licence));
        return licences.Concat(own["NOTICE"]).Concat(own["THIRD-PARTY-NOTICES"]).Select(TextIn);
    }

    static string TextIn(string file) => File.ReadAllText(file).Replace("\r", "").Trim();

    string TextOf(string name) => Path.Combine(Texts, name + ".txt");
}
