using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>What everybody hears of a hero: a great piece of gear found or enchanted, a card, a creature found or raised, a costume enchanted.</summary>
    [Feature]
    void OpenNews() => _data.systemMessages += [.. Enumerable.Range(1, 6).Select(id => new WPDSystemMessage { messageId = id, messageKey = $"NEWS_{id}" })];
}
