using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// The news that everybody gets about heroes: a great piece of gear found or enchanted, a card, a creature found or raised, a costume
    /// enchanted.
    /// </summary>
    [Feature]
    void OpenSystemMessages() =>
        _data.systemMessages += [
            .. Enumerable.Range(1, 6).Select(id => new WPDSystemMessage { messageId = id, messageKey = $"NEWS_{id}" }),
        ];

    /// <summary>
    /// Banned in chat, and in the names of heroes and guilds: insults, and words of people who are after money or passwords.
    /// </summary>
    [Feature]
    void BannedWords() =>
        _data.banWords += [
            .. new[] { "idiot", "moron", "cheap gold", "cheap gems", "free gems", "your password" }.Select(word => new WPDBanWord
            {
                type = 1,
                word = word,
            }),
        ];
}
