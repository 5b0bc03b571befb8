/*
 * Reads the first two columns of the .tsv files in texts/en into one dictionary. Files are read in
 * order of name and later keys replace earlier ones; lines without a tab are skipped, and a
 * missing folder gives no texts.
 */
namespace Shots;

/// <summary>The texts that a server would send, by key.</summary>
static class Texts
{
    public static Dictionary<string, string> Read(string home)
    {
        var texts = new Dictionary<string, string>();
        var folder = Path.Combine(home, "texts", "en");
        if (!Directory.Exists(folder)) return texts;
        foreach (var file in Directory.GetFiles(folder, "*.tsv").Order())
            foreach (var line in File.ReadLines(file))
                if (line.Split('\t') is [var key, var text, ..]) texts[key] = text.Replace("\\n", "\n");
        return texts;
    }
}
