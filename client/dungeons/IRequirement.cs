namespace Mrvn;

/// <summary>A level or a quest that the hero must have behind it.</summary>
public interface IRequirement
{
    int RequiredConditionType { get; }
    int RequiredHeroLevel { get; }
    int RequiredMainQuestNo { get; }
}
