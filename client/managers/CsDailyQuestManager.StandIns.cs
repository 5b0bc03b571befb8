namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public class CsPlayThemeQuestDaily : CsPlayTheme;
