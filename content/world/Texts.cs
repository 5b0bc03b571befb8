using WebCommon;

namespace SampleWorld;

/// <summary>The client texts: lines of key, tab and text in content/texts, with one folder per language.</summary>
public static class Texts
{
    /// <param name="content">the content folder</param>
    public static WPDClientTexts Load(string content, string language = "en", int languageId = 1) => new()
    {
        languageId = languageId,
        clientTexts = [.. Read(content, language).Select(text => new WPDClientText { name = text.Key, value = text.Value })],
    };

    /// <summary>If a key occurs twice, the last line counts. Without texts in the content, the result is empty.</summary>
    public static Dictionary<string, string> Read(string content, string language = "en")
    {
        var texts = new Dictionary<string, string>();
        var folder = Path.Combine(content, "texts", language);
        if (!Directory.Exists(folder)) return texts;
        foreach (var file in Directory.GetFiles(folder, "*.tsv").Order(StringComparer.Ordinal))
            foreach (var line in File.ReadLines(file))
                if (WPDClientText.Read(line) is { } text)
                    texts[text.name] = text.value;
        return texts;
    }
}
