namespace SampleWorld;

/// <summary>What the whole world reads of one hero. The texts take the nation, the hero, the colour of the thing's grade, the thing and its level.</summary>
sealed partial class WorldBuilder
{
    [Feature]
    void OpenNews() => _data.systemMessages += [.. Enumerable.Range(1, 6).Select(id => new WebCommon.WPDSystemMessage { messageId = id, messageKey = $"NEWS_{id}" })];
}
