using WebCommon;

namespace Mrvn;

/// <summary>
/// The client's own texts: for what the publisher's texts lack, and for messages needed before those have arrived. They are in the player's
/// language if the client has it, otherwise in English. Texts that only the sample world uses aren't included.
/// </summary>
sealed class OwnTexts
{
    const string c_strEnglish = "en", c_strOfWorld = "world-";

    readonly Dictionary<string, string> m_dic = [];
    EnServerLanguage m_enLanguage = EnServerLanguage.None;

    public static string? Find(string strKey)
    {
        var own = App.Single<OwnTexts>();
        if (own.m_enLanguage != CsUIData.Instance.Language)
            own.Read(own.m_enLanguage = CsUIData.Instance.Language);
        return own.m_dic.GetValueOrDefault(strKey);
    }

    void Read(EnServerLanguage enLanguage)
    {
        m_dic.Clear();
        foreach (var strCode in (string?[])[c_strEnglish, CsUIData.CodeOf(enLanguage)])
            foreach (var text in Texts($"texts/{strCode}/"))
                m_dic[text.name] = text.value;
    }

    static IEnumerable<WPDClientText> Texts(string strFolder) =>
        from source in App.Current.Options.Sources
        from strFile in source.Files
        where
            strFile.StartsWith(strFolder, StringComparison.OrdinalIgnoreCase)
            && !strFile.StartsWith(strFolder + c_strOfWorld, StringComparison.OrdinalIgnoreCase)
        from strLine in source.Find(strFile)!.ReadText().ReplaceLineEndings("\n").Split('\n')
        let text = WPDClientText.Read(strLine)
        where text != null
        select text;
}
