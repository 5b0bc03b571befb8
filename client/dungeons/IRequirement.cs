namespace Mrvn;

/// <summary>A level or a main quest that the hero must have reached.</summary>
public interface IRequirement
{
    int RequiredConditionType { get; }
    int RequiredHeroLevel { get; }
    int RequiredMainQuestNo { get; }
}
