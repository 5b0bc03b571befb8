using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>What everybody hears of a hero: a great piece of gear found or enchanted, a card, a creature found or raised, a costume enchanted.</summary>
    [Feature]
    void OpenSystemMessages() => _data.systemMessages += [.. Enumerable.Range(1, 6).Select(id => new WPDSystemMessage { messageId = id, messageKey = $"NEWS_{id}" })];

    /// <summary>Nobody may say this, or call a hero or a guild so: it is unkind, or somebody wants money or a password.</summary>
    [Feature]
    void BannedWords() => _data.banWords += [.. new[] { "idiot", "moron", "cheap gold", "cheap gems", "free gems", "your password" }.Select(word => new WPDBanWord { type = 1, word = word })];
}
