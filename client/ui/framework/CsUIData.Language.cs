/*
 * Translates between language codes and the numbers that the web services use. DeviceLanguage
 * first replaces a newer code through s_dicOldCode, then ConvertToServerLanguage looks it up in
 * s_dicLanguage and falls back to English: "he" becomes "iw" and then Hebrew. CodeOf searches the
 * same table by value, so it returns the older codes, "iw" and not "he".
 */
namespace Mrvn;

/// <summary>Languages as numbered by the web services.</summary>
public enum EnServerLanguage
{
    /// <summary>
    /// The numbers follow from the order here: None is -1, Unknown 0, Afrikaans 1 and English 11.
    /// Inserting or moving a member would shift all those after it and change what the services are
    /// told.
    /// </summary>
    None = -1, Unknown, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch, English,
    Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Icelandic, Indonesian, Italian, Japanese, Korean, Latvian,
    Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian, SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai,
    /// <summary>
    /// Turkish is 37 and Hungarian, which is out of alphabetical order, is 42. A new language can
    /// only go after it without changing the others.
    /// </summary>
    Turkish, Ukrainian, Vietnamese, ChineseSimplified, ChineseTraditional, Hungarian,
}

public partial class CsUIData
{
    /// <summary>
    /// Keys must match exactly, including case, so a code with a region such as "pt-BR" isn't found
    /// and gives English. Each language occurs once, which gives CodeOf a single answer. None,
    /// Unknown, ChineseSimplified and ChineseTraditional have no code, so CodeOf returns null for
    /// them.
    /// </summary>
    static readonly Dictionary<string, EnServerLanguage> s_dicLanguage = new()
    {
        ["af"] = EnServerLanguage.Afrikaans,
        ["ar"] = EnServerLanguage.Arabic,
        ["bas"] = EnServerLanguage.Basque,
        ["be"] = EnServerLanguage.Belarusian,
        ["bg"] = EnServerLanguage.Bulgarian,
        ["ca"] = EnServerLanguage.Catalan,
        ["zh"] = EnServerLanguage.Chinese,
        ["cs"] = EnServerLanguage.Czech,
        ["da"] = EnServerLanguage.Danish,
        ["nl"] = EnServerLanguage.Dutch,
        ["et"] = EnServerLanguage.Estonian,
        ["fo"] = EnServerLanguage.Faroese,
        ["fi"] = EnServerLanguage.Finnish,
        ["fr"] = EnServerLanguage.French,
        ["de"] = EnServerLanguage.German,
        ["el"] = EnServerLanguage.Greek,
        ["hu"] = EnServerLanguage.Hungarian,
        ["is"] = EnServerLanguage.Icelandic,
        ["in"] = EnServerLanguage.Indonesian,
        ["it"] = EnServerLanguage.Italian,
        ["ja"] = EnServerLanguage.Japanese,
        ["ko"] = EnServerLanguage.Korean,
        ["lv"] = EnServerLanguage.Latvian,
        ["lt"] = EnServerLanguage.Lithuanian,
        ["nn"] = EnServerLanguage.Norwegian,
        ["pl"] = EnServerLanguage.Polish,
        ["pt"] = EnServerLanguage.Portuguese,
        ["ro"] = EnServerLanguage.Romanian,
        ["ru"] = EnServerLanguage.Russian,
        ["sr"] = EnServerLanguage.SerboCroatian,
        ["sk"] = EnServerLanguage.Slovak,
        ["sl"] = EnServerLanguage.Slovenian,
        ["es"] = EnServerLanguage.Spanish,
        ["sv"] = EnServerLanguage.Swedish,
        ["th"] = EnServerLanguage.Thai,
        ["tr"] = EnServerLanguage.Turkish,
        ["uk"] = EnServerLanguage.Ukrainian,
        ["vi"] = EnServerLanguage.Vietnamese,
        ["iw"] = EnServerLanguage.Hebrew,
        ["en"] = EnServerLanguage.English,
    };

    // The services still use codes that current systems have replaced.
    static readonly Dictionary<string, string> s_dicOldCode = new()
    {
        ["eu"] = "bas",
        ["he"] = "iw",
        ["id"] = "in",
        ["nb"] = "nn",
        ["no"] = "nn",
    };

    /// <summary>The language for a code; English for any code that isn't listed.</summary>
    public EnServerLanguage ConvertToServerLanguage(string? sLanguage) =>
        s_dicLanguage.GetValueOrDefault(sLanguage ?? "", EnServerLanguage.English);

    /// <summary>Null for a language that isn't listed here.</summary>
    public static string? CodeOf(EnServerLanguage enLanguage) => s_dicLanguage.FirstOrDefault(known => known.Value == enLanguage).Key;

    /// <summary>The language of the player's system.</summary>
    public EnServerLanguage DeviceLanguage => ConvertToServerLanguage(s_dicOldCode.GetValueOrDefault(Device.Language, Device.Language));
}
